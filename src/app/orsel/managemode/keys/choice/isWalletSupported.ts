import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { getLockMiddleVersion } from '@orsel/foundation/utils/StringUtils';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

const { Tolvin_F8SERIES } = deviceProfile.DEVICE_PROFILE.DeviceModel;

/**
 * True if the managed lock supports keys from a phone's wallet. The F8 series needs a minimum firmware
 * version, of which only the second number counts.
 */
export function isWalletSupported(): boolean {
  const lock = managedLock();
  if (lock.deviceProfile?.DeviceModel !== Tolvin_F8SERIES) {
    return true;
  }
  const wallet = lock.featuresProfile?.find(({ Code }) => Code === 'HuaWeiWalletUnlock');
  return (
    lock.lockInfo !== undefined &&
    wallet !== undefined &&
    getLockMiddleVersion(lock.lockInfo.currentVersion) >=
      Number(wallet.MinVersion?.split('.')[1] ?? Number.POSITIVE_INFINITY)
  );
}

export const cardsTitle = () => (isWalletSupported() ? '华为钱包门钥匙/门卡' : '门卡');
