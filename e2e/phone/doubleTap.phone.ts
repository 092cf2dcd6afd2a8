import { setUpPhones } from './support/setUpPhones';
import { signIn } from './support/signIn';

const startPhone = setUpPhones();

test('opens a screen only once on a double tap', async () => {
  const phone = startPhone('android');
  await signIn(phone);
  await phone.press(/^Front door/);
  await phone.press('Temporary Password');
  await phone.press('查看历史记录', /* taps */ 2);
  await phone.waitForText('暂无临时开锁密码');
  await phone.goBack();
  await phone.waitUntilGone('暂无临时开锁密码');
  await phone.waitForText('查看历史记录');
});
