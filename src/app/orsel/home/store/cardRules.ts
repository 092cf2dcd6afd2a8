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

/** The phone may use the device. */
export const isUsable = ({ showType }: CardDeviceInfoModel) =>
  showType === LOCK_INFO_SHOW_TYPE_NORMAL;

/** The lock's owner has suspended the user, or this phone. */
export const isAccessSuspended = ({ showType }: CardDeviceInfoModel) =>
  showType === locks.LOCK_INFO_SHOW_TYPE_PHONE_FORBIDDEN ||
  showType === locks.LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN;

/**
 * The lock still goes by a key in the phone's own key store, which phones support less and less. On
 * Android a B3 lock knows no other.
 */
export const hasLegacyBinding = (card: CardDeviceInfoModel) =>
  isLock(card) &&
  isUsable(card) &&
  card.connectType === KEYSTORE &&
  (isiOS() || card.deviceModel !== DeviceModel.Tolvin_B3);

/** An iPhone has lost its way to the lock, and has to be added there again. */
export const needsRebinding = (card: CardDeviceInfoModel) =>
  isiOS() && isLock(card) && card.showType === LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH;

/** What its owner calls the device; until then, what its maker does. */
export const deviceDisplayName = ({ name, deviceModel }: CardDeviceInfoModel) =>
  name.trim() || deviceModel;

/** How the device's card looks. Null when its model has no profile, or none could be had. */
export function homeCardOf(card: CardDeviceInfoModel): HomeCard | null {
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

/** The feature behind the card's button. The code and the picture may come from different lists. */
export function quickFeatureOf({ NewQuickFeatures, QuickFeatures }: HomeCard) {
  const [newer] = NewQuickFeatures ?? [];
  const [older] = QuickFeatures ?? [];
  return newer || older
    ? { code: newer?.Code || older?.Code || '', icon: newer?.Icon || older?.Icon || '' }
    : undefined;
}
