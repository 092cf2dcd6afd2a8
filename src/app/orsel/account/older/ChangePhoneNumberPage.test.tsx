/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { setUserInfo } from '@orsel/cloud/account/userRecord';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { simulatedWorld } from '@simulator/testing';
import { ChangePhoneNumberPage } from './ChangePhoneNumberPage';

const simulated = simulatedWorld();
const phone = '请输入手机号';
const code = '请输入验证码';

test('verifies the old number, then a new one, and keeps the session', async () => {
  const { world } = simulated;
  const user = world.signIn(world.account('13800000001'));
  setUserInfo({ ...user, countryCode: '86' });
  world.account('13800000002');
  const receivedCode = async () => (await world.events.next('sms')).code ?? '';

  const old = openScreen(ChangePhoneNumberPage, { isOriginalPhoneNumber: true });
  await old.press('获取验证码');
  await old.write(await receivedCode(), code);
  await old.shows('验证码已发送');
  await old.press('下一步');
  await old.leads('replace', 'confirmChangePhoneNumber', { isOriginalPhoneNumber: false });
  old.close();

  const next = openScreen(ChangePhoneNumberPage, { isOriginalPhoneNumber: false });
  await next.write('13800000001', phone);
  await next.press('获取验证码');
  await next.shows('请输入不同的手机号');
  await next.write('13800000002', phone);
  await next.press('获取验证码');
  await next.shows(strings('errorMessage.phoneHasBeenRegistered'));

  await next.write('13800000003', phone);
  await next.press('获取验证码');
  const rightCode = await receivedCode();
  await next.shows('验证码已发送');
  await next.write('1', code);
  await next.press('确定修改');
  await next.shows(/修改失败/);
  await next.write(rightCode, code);
  await next.press('确定修改');
  await next.shows('修改成功');
  expect(next.steps).toEqual([['goBack']]);
  const { sessionId } = user;
  expect(Config.getInstance().getUserInfo()).toMatchObject({ account: '13800000003', sessionId });
});
