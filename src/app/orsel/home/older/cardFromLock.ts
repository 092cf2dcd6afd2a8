/*
 * Converts a row of the older lock list into the card model that the lock screen and the version
 * check take. Absent texts become empty strings and absent flags become false. Because of `??`, a
 * `power` of 0 stays 0 instead of becoming undefined.
 */
import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { locks } from '@orsel/foundation/constants/locks';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';

const { D1, Tolvin } = locks.LOCK_ARCHITECTURE_TYPE;

/** Creates a card without profiles and device IDs, because the older lock list doesn't contain them. */
export const cardFromLock = (lock: HomeLock): CardDeviceInfoModel =>
  new CardDeviceInfoModel({
    categoryLvL2Name: deviceProfile.DEVICE_PROFILE.Category.Smartlock,
    architectureType: lock.D1Lock ? D1 : Tolvin,
    sn: lock.lockSn,
    nickname: lock.name ?? '',
    deviceModel: lock.deviceModel ?? '',
    master: lock.master ?? false,
    connectType: lock.connectType ?? undefined,
    extData: {
      online: lock.online ?? false,
      showType: lock.showType ?? undefined,
      batteryValue: lock.power ?? undefined,
    },
  });
