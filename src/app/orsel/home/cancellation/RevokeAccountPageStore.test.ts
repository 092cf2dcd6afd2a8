import { setUserInfo } from '@orsel/cloud/account/userRecord';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { CardSettingPageStore } from '../older/settings/CardSettingPageStore';
import { RevokeAccountPageStore } from './RevokeAccountPageStore';

const simulated = simulatedWorld();
afterEach(clearCache);

test('deletes the account with the code from the SMS, but not while the account has devices', async () => {
  const { world } = simulated;
  const account = world.account('13800000001', { key: 'here' }).addDevices(world.lock());
  setUserInfo(world.signIn(account));

  // In the app, a web page requests the SMS code. This older screen sends the same request.
  const settings = openStore(new CardSettingPageStore());
  const requestDeletion = () => {
    settings.screen.store.confirmDeletion();
    settings.pressPopupButton('确定');
  };
  requestDeletion();
  await when(() => settings.popup()?.content?.includes('还有未删除的设备') === true);
  expect(settings.navigationCalls).toEqual([]);
  account.devices.length = 0;
  requestDeletion();
  const { code = '' } = await world.events.next('sms');

  const store = new RevokeAccountPageStore();
  const toLoginPage = jest.fn();
  const signedOut = new Promise<void>((resolve) => toLoginPage.mockImplementation(resolve));
  const { toast, popup, pressPopupButton, unmount } = openStore(store, { toLoginPage });
  store.revokeAccount(code.slice(1));
  await when(() => toast() === strings('revokeAccountPage.smsIsEmptyTip'));
  store.revokeAccount('000000');
  expect(popup()?.content).toContain('13800000001');
  pressPopupButton(strings('common.confirmTxt'));
  await when(() => toast() === strings('errorMessage.smsError'));
  expect(toLoginPage).not.toHaveBeenCalled();
  store.revokeAccount(code);
  pressPopupButton(strings('common.confirmTxt'));
  await signedOut;
  unmount();
  settings.unmount();
});
