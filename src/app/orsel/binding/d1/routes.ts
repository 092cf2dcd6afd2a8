import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { NetInfo } from '@orsel/lockchannel/NetConfigController';

/** Route parameters of the D1 setup screens, in the order in which they open. */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockNetConfigGuide: { deviceProfile: DeviceProfile };
    /** Used on all phones. */
    iOSConnectAPGuide: { deviceProfile: DeviceProfile };
    setUnlockPwd: { netInfo: NetInfo };
    /** `unlockPwd` is only set for new locks. */
    deviceNetConfig: { netInfo: NetInfo; unlockPwd?: string };
  }
}
