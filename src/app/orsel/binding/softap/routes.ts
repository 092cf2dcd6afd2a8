import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { NetInfo } from '@orsel/lockchannel/NetConfigController';

/** The screen's own, for the arrow in its header: it asks before it closes. */
interface AskingScreen {
  leave?: () => void;
}

/** What the screens are opened with that put a new D1 lock on the home network, in their order. */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockNetConfigGuide: { deviceProfile: DeviceProfile };
    iOSConnectAPGuide: { deviceProfile: DeviceProfile } & AskingScreen;
    /** `refresh`: the screen's own, for its header. */
    selectNetConfigWifi: { refresh?: () => Promise<void> } & AskingScreen;
    inputOtherWifiPage: AskingScreen;
    setUnlockPwd: { netInfo: NetInfo } & AskingScreen;
    /** `unlockPwd`: only for a lock without keys. */
    deviceNetConfig: { netInfo: NetInfo; unlockPwd?: string } & AskingScreen;
  }
}
