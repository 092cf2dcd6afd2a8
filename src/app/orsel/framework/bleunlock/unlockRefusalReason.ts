/*
 * Turns the code with which a lock refuses to open into a sentence for the user, in the current
 * language. Several codes share one text where the user would be told the same thing.
 */
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { type StringKey, strings } from '@orsel/i18n/strings';

/**
 * Narrows the keys to those of this pattern, so a misspelled or unrelated key in the table doesn't
 * compile.
 */
type Reason = Extract<StringKey, `common.bleUnlock${string}Tip`>;

const reasons: Readonly<Partial<Record<number, Reason>>> = {
  [BleErrorCode.BLE_CURRENT_KEY_NO_EXIT]: 'common.bleUnlockNoKeyTip',
  [BleErrorCode.BLE_ERR_BIZ_KEY_NOT_EXISTS]: 'common.bleUnlockNoKeyTip',
  [BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND]: 'common.bleUnlockNoKeyTip',
  [BleErrorCode.BLE_CURRENT_PHONE_IS_FORBIDDEN]: 'common.bleUnlockPhoneDisabledTip',
  [BleErrorCode.BLE_CURRENT_USER_IS_FORBIDDEN]: 'common.bleUnlockUserDisabledTip',
  [BleErrorCode.BLE_ERR_BIZ_KEY_DATA_INVALID]: 'common.bleUnlockKeyInvalidTip',
  [BleErrorCode.BLE_ERR_BIZ_SIGN_VERIFY_FAILED]: 'common.bleUnlockKeyInvalidTip',
  [BleErrorCode.BLE_ERR_BIZ_INVALID_TIME]: 'common.bleUnlockTimeTip',
  [BleErrorCode.BLE_ERR_BIZ_INVALID_TIMEZONE]: 'common.bleUnlockTimeTip',
  [BleErrorCode.BLE_ERR_BIZ_KEY_COMM_FAILED]: 'common.bleUnlockConnectionTip',
  [BleErrorCode.BLE_ERR_BIZ_COMM_FAILED]: 'common.bleUnlockConnectionTip',
};

/**
 * A code that isn't in the table gives undefined rather than a general message, so callers must be
 * able to do without a reason.
 */
export function unlockRefusalReason(code: number): string | undefined {
  const reason = reasons[code];
  return reason && strings(reason);
}
