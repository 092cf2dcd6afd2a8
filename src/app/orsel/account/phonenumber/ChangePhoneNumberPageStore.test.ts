/*
 * Takes one store for each step through a whole change of phone number, with the simulated world
 * delivering the SMS codes. Along the way it tries the user's own number, a number taken by
 * another account and a wrong code, and checks the message for each. The order matters: the second
 * store is opened only after the first has asked for the next page.
 */
import { setUserInfo } from '@orsel/cloud/account/userRecord';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { ChangePhoneNumberPageStore } from './ChangePhoneNumberPageStore';

const simulated = simulatedWorld();
afterEach(clearCache);

test('a user proves their old number, then a free one, and stays signed in', async () => {
  const { world } = simulated;
  const user = world.signIn(world.account('13800000001', { key: 'here' }));
  setUserInfo({ ...user, countryCode: '86' });
  // Taken by another account, so that the cloud refuses it as the new number.
  world.account('13800000002');

  const askForCode = async (store: ChangePhoneNumberPageStore) => {
    store.getVerifyCode();
    const { code = '' } = await world.events.next('sms');
    // The SMS may arrive before the store has dealt with the reply to its request. The running
    // countdown shows that it has.
    await when(() => store.countdown.isRunning);
    store.changeCode(code);
  };

  const old = new ChangePhoneNumberPageStore(true);
  const replace = jest.fn();
  // Turns the call of replace into a promise that the test can await.
  const isReplaced = new Promise<void>((done) => replace.mockImplementation(() => done()));
  const firstStep = openStore(old, { replace });
  await askForCode(old);
  old.checkVerifyCode();
  await isReplaced;
  expect(replace).toHaveBeenCalledWith('confirmChangePhoneNumber', {
    isOriginalPhoneNumber: false,
  });
  firstStep.close();

  const next = new ChangePhoneNumberPageStore(false);
  const { steps, toast, close } = openStore(next);
  next.changePhone('13800000001');
  next.getVerifyCode();
  // Needs no waiting, because the store compares the number before it sends anything.
  expect(toast()).toBe('请输入不同的手机号');
  next.changePhone('13800000002');
  next.getVerifyCode();
  await when(() => toast() === strings('errorMessage.phoneHasBeenRegistered'));

  next.changePhone('13800000003');
  await askForCode(next);
  // Set aside, because the next line overwrites the code with a wrong one.
  const rightCode = next.verifyCode;
  next.changeCode('1');
  next.confirmChangePhoneNumber();
  // The reason and the general text stand on two lines of one message.
  await when(() => toast() === `${strings('errorMessage.smsError')}\n修改失败`);
  next.changeCode(rightCode);
  next.confirmChangePhoneNumber();
  await when(() => toast() === '修改成功');
  // One step back after two attempts: the failed one stayed on the page.
  expect(steps).toEqual([['goBack']]);
  const { sessionId } = user;
  expect(Config.getInstance().getUserInfo()).toMatchObject({ account: '13800000003', sessionId });
  close();
});
