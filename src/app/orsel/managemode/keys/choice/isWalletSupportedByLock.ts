/*
 * Decides from the managed lock's model, features and firmware whether wallet keys can be offered,
 * and words the title for card keys accordingly.
 */
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { getLockMiddleVersion } from '@orsel/foundation/utils/StringUtils';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

const { Tolvin_F8SERIES } = deviceProfile.DEVICE_PROFILE.DeviceModel;

/** On the F8 series, wallet keys need newer firmware. Only the middle number of the version counts. */
export function isWalletSupportedByLock(): boolean {
  const lock = managedLock();
  if (lock.deviceProfile?.DeviceModel !== Tolvin_F8SERIES) {
    return true;
  }
  const wallet = lock.featuresProfile?.find(({ Code }) => Code === 'HuaWeiWalletUnlock');
  // A `MinVersion` of 1.26 requires a middle number of at least 26. Without a `MinVersion` the
  // bound is infinite, so no firmware passes.
  return (
    lock.lockInfo !== undefined &&
    wallet !== undefined &&
    getLockMiddleVersion(lock.lockInfo.currentVersion) >=
      Number(wallet.MinVersion?.split('.')[1] ?? Number.POSITIVE_INFINITY)
  );
}

export const cardsTitle = () => (isWalletSupportedByLock() ? '华为钱包门钥匙/门卡' : '门卡');
