import { accounts } from '@orsel/cloud/account/AccountController';
import { loadFirstCachedDevices } from '@orsel/devices/deviceList';
import { Log_W } from '@orsel/foundation/log/Log';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { wrapParams } from '@orsel/framework/navigation/wrappedParams';

export interface FirstScreen {
  readonly name: 'splash' | 'login' | 'mainPage';
  readonly params?: object;
}

/**
 * Chooses the first screen. It is the splash screen if the user hasn't given consent yet, or if the session
 * can't be checked.
 */
export async function firstScreen(): Promise<FirstScreen> {
  const hasAgreed = await globalSettingDao.getPrivacy();
  const { data: isSignedIn } = hasAgreed ? await accounts().isLogin() : {};
  if (isSignedIn === undefined) {
    return { name: 'splash' };
  }
  return isSignedIn
    ? {
        name: 'mainPage',
        params: wrapParams({ from: 'splashPage', devices: await firstDevices() }),
      }
    : { name: 'login' };
}

async function firstDevices() {
  try {
    return (await loadFirstCachedDevices()).devices;
  } catch (error) {
    Log_W('The stored devices could not be loaded', error);
    return [];
  }
}
