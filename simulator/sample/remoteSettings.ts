import type { RemoteSetting } from '@orsel/cloud/api/responses/generalLock';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';

const setting = (optType: number, status: '0' | '1', utime: number): RemoteSetting => ({
  type: 0,
  uid: 101,
  localUid: 1,
  mop: CONSTANT.GENERAL_LOCK_MOP.RemoteSetting,
  optType,
  status,
  // Equal to `status`: no change is pending.
  tmpStatus: status,
  utime,
});

/** The remote settings of a General lock: live view (0) is allowed, and the doorbell light (1) is off. */
export const remoteSettings = (now: number) => [setting(0, '1', now), setting(1, '0', now)];
