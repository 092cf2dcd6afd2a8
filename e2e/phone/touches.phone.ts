import { handsets } from './support/handsets';
import { signIn } from './support/signIn';

const pickUp = handsets();

test('the second of two taps opens nothing more, though the phone has aimed it as the first', async () => {
  const phone = pickUp('android');
  await signIn(phone);
  await phone.press(/^Front door/);
  await phone.press('Temporary Password');
  await phone.press('查看历史记录', 2);
  await phone.shows('暂无临时开锁密码');
  await phone.back();
  await phone.waitUntilGone('暂无临时开锁密码');
  await phone.shows('查看历史记录');
});
