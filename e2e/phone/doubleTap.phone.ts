import { setUpPhones } from './support/setUpPhones';
import { signIn } from './support/signIn';

const startPhone = setUpPhones();

test('ignores the second tap of a double tap, even if it hits the same view', async () => {
  const phone = startPhone('android');
  await signIn(phone);
  await phone.press(/^Front door/);
  await phone.press('Temporary Password');
  await phone.press('查看历史记录', 2);
  await phone.waitForText('暂无临时开锁密码');
  await phone.goBack();
  await phone.waitUntilGone('暂无临时开锁密码');
  await phone.waitForText('查看历史记录');
});
