import { locks } from '@orsel/foundation/constants/locks';
import type { DeviceState } from './DeviceRow';

const {
  MAIN_BATT_NO_BACKUP_BATT,
  MAIN_BATT_AND_BACKUP_BATT,
  NO_MAIN_BATT_HAS_BACKUP_BATT,
  UNKNOWN,
} = locks.LOCK_POWER_MODE;

/** A level that nobody knows is not low. */
const isLow = (percent: number | undefined) => typeof percent === 'number' && percent <= 10;

/** A lock with a backup battery is well as long as one battery is; one on mains power always is. */
export function isLowBattery(
  { powerMode, batteryValue, battery1Value }: DeviceState,
  hasBackupBattery: boolean,
): boolean {
  if (!hasBackupBattery) {
    return isLow(batteryValue);
  }
  switch (powerMode ?? UNKNOWN) {
    case MAIN_BATT_NO_BACKUP_BATT:
    case UNKNOWN:
      return isLow(batteryValue);
    case MAIN_BATT_AND_BACKUP_BATT:
      return isLow(batteryValue) && isLow(battery1Value);
    case NO_MAIN_BATT_HAS_BACKUP_BATT:
      return isLow(battery1Value);
    default:
      return false;
  }
}
