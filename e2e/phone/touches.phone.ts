import { handsets } from './support/handsets';
import { signIn } from './support/signIn';

const startPhone = handsets();

test('ignores the second tap of a double tap, even if it hits the same view', async () => {
  const phone = startPhone('android');
  await signIn(phone);
  await phone.press(/^Front door/);
  await phone.press('Temporary Password');
  await phone.press('查看历史记录', 2);
  await phone.shows('暂无临时开锁密码');
  await phone.back();
  await phone.waitUntilGone('暂无临时开锁密码');
  await phone.shows('查看历史记录');
});
