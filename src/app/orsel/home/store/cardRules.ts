import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isLock, isSanitizer } from '@orsel/devices/cardKinds';
import type { HomeCard } from '@orsel/devices/profiles/UIProfile';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { DEVICE_ACCESSORY_TYPE } from '@orsel/sanitizer/logic/DEVICE_ACCESSORY_TYPE';

const { DeviceModel } = deviceProfile.DEVICE_PROFILE;
const { LOCK_INFO_SHOW_TYPE_NORMAL, LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH } = locks;
const { KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;

/** True if this phone may use the device. */
export const isUsable = ({ showType }: CardDeviceInfoModel) =>
  showType === LOCK_INFO_SHOW_TYPE_NORMAL;

/** True if the lock's owner has suspended the user or this phone. */
export const isAccessSuspended = ({ showType }: CardDeviceInfoModel) =>
  showType === locks.LOCK_INFO_SHOW_TYPE_PHONE_FORBIDDEN ||
  showType === locks.LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN;

/**
 * True if the lock recognizes this phone by a key in the phone's own key store instead of one in the key
 * service. False for B3 locks on Android, because they support no other key.
 */
export const hasLegacyBinding = (card: CardDeviceInfoModel) =>
  isLock(card) &&
  isUsable(card) &&
  card.connectType === KEYSTORE &&
  (isiOS() || card.deviceModel !== DeviceModel.Tolvin_B3);

/**
 * True if the lock no longer accepts this phone, and the app offers to add the lock again. On Android, the
 * app only explains the problem.
 */
export const needsRebinding = (card: CardDeviceInfoModel) =>
  isiOS() && isLock(card) && card.showType === LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH;

export const deviceDisplayName = ({ name, deviceModel }: CardDeviceInfoModel) =>
  name.trim() || deviceModel;

/** Returns the card's layout from the UI profile. */
export function homeCardOf(card: CardDeviceInfoModel): HomeCard | null {
  // A sanitizer on one of these two table bases has a different card.
  if (isSanitizer(card) && card.uiProfile) {
    if (card.accessoryIsOnline(DeviceModel.R_M3d)) {
      return card.getHomeCardProfile(DEVICE_ACCESSORY_TYPE.DI_ZUO);
    }
    if (card.accessoryIsOnline(DeviceModel.R_M3Ultra)) {
      return card.getHomeCardProfile(DEVICE_ACCESSORY_TYPE.R_M3_Ultra);
    }
  }
  return card.uiProfile?.DeviceHomeCard ?? null;
}

/** Returns the feature that the card's button opens. */
export function quickFeatureOf({ NewQuickFeatures, QuickFeatures }: HomeCard) {
  const [newer] = NewQuickFeatures ?? [];
  const [older] = QuickFeatures ?? [];
  return newer || older
    ? { code: newer?.Code || older?.Code || '', icon: newer?.Icon || older?.Icon || '' }
    : undefined;
}
