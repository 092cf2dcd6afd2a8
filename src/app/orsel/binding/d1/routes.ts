import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { NetInfo } from '@orsel/lockchannel/NetConfigController';

/** What the screens are opened with that put a new D1 lock on the home network, in their order. */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockNetConfigGuide: { deviceProfile: DeviceProfile };
    iOSConnectAPGuide: { deviceProfile: DeviceProfile };
    setUnlockPwd: { netInfo: NetInfo };
    /** `unlockPwd`: only for a lock without keys. */
    deviceNetConfig: { netInfo: NetInfo; unlockPwd?: string };
  }
}
