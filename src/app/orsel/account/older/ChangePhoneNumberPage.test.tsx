/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { setUserInfo } from '@orsel/cloud/account/userRecord';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { simulatedWorld } from '@simulator/testing';
import { ChangePhoneNumberPage } from './ChangePhoneNumberPage';

const simulated = simulatedWorld();
/**
 * The fields are found by their placeholders, so these texts must match the ones on the page.
 */
const phoneField = '请输入手机号';
const codeField = '请输入验证码';

test('verifies the old number, then a new one, and keeps the session', async () => {
  const { world } = simulated;
  const user = world.signIn(world.account('13800000001'));
  setUserInfo({ ...user, countryCode: '86' });
  // Registers this number for another account.
  world.account('13800000002');
  // Takes the code from the next simulated SMS, or an empty text if the message carries none.
  const receivedCode = async () => (await world.events.next('sms')).code ?? '';

  const firstStep = openScreen(ChangePhoneNumberPage, { isOriginalPhoneNumber: true });
  await firstStep.press('获取验证码');
  await firstStep.typeText(await receivedCode(), codeField);
  // The store shows this message in the same callback that keeps the secret code, so from here on
  // the check can be sent with it.
  await firstStep.waitForText('验证码已发送');
  await firstStep.press('下一步');
  await firstStep.expectNavigation('replace', 'confirmChangePhoneNumber', {
    isOriginalPhoneNumber: false,
  });
  // The second step is a page of its own with a new store, so nothing from the first is carried
  // over by the component.
  firstStep.unmount();

  const secondStep = openScreen(ChangePhoneNumberPage, { isOriginalPhoneNumber: false });
  // The user's own number is refused by the store itself, before any request. The next number gets
  // as far as the cloud and is refused there, because another account has it.
  await secondStep.typeText('13800000001', phoneField);
  await secondStep.press('获取验证码');
  await secondStep.waitForText('请输入不同的手机号');
  await secondStep.typeText('13800000002', phoneField);
  await secondStep.press('获取验证码');
  await secondStep.waitForText(strings('errorMessage.phoneHasBeenRegistered'));

  await secondStep.typeText('13800000003', phoneField);
  await secondStep.press('获取验证码');
  // Kept for later, because a wrong code is tried first.
  const rightCode = await receivedCode();
  await secondStep.waitForText('验证码已发送');
  await secondStep.typeText('1', codeField);
  await secondStep.press('确定修改');
  // A pattern, because the cloud's reason may stand on a line above this text.
  await secondStep.waitForText(/修改失败/);
  await secondStep.typeText(rightCode, codeField);
  await secondStep.press('确定修改');
  await secondStep.waitForText('修改成功');
  // The failed attempt didn't navigate, so there is a single step back.
  expect(secondStep.navigationCalls).toEqual([['goBack']]);
  const { sessionId } = user;
  // The account has the new number while the session stays the same, so the user needn't sign in
  // again.
  expect(Config.getInstance().getUserInfo()).toMatchObject({ account: '13800000003', sessionId });
});
