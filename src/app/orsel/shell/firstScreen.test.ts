import { setUserInfo } from '@orsel/cloud/account/userRecord';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { fetchDeviceList, MAX_CARDS_ON_SCREEN } from '@orsel/devices/deviceList';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { unwrapParams } from '@orsel/framework/navigation/wrappedParams';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { simulatedWorld } from '@simulator/testing';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { firstScreen } from './firstScreen';

const simulated = simulatedWorld();
afterEach(clearCache);

test('asks for consent first, then opens the sign-in screen or the home screen with the cached devices', async () => {
  expect(await firstScreen()).toEqual({ name: 'splash' });
  globalSettingDao.setPrivacy(true);
  expect(await firstScreen()).toEqual({ name: 'login' });

  const { world } = simulated;
  seedSampleWorld(world);
  const user = world.signIn(world.account('13800000001'));
  setUserInfo(user);
  globalSettingDao.setLastAccount(user.account);
  // True: the user has signed in since the update that required a new sign-in.
  globalSettingDao.setLoginAgainNewVersionApp(true);
  await setCurrentUser(user);
  await fetchDeviceList();
  world.phone.online = false;
  const { name, params } = await firstScreen();
  const devices = unwrapParams(params).devices as CardDeviceInfoModel[];
  expect([name, devices.length, devices[0]?.name]).toEqual([
    'mainPage',
    MAX_CARDS_ON_SCREEN,
    'Front door',
  ]);
});
