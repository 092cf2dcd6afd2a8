import { locks } from '@orsel/foundation/constants/locks';
import type { DeviceState } from './DeviceRow';

const {
  MAIN_BATT_NO_BACKUP_BATT,
  MAIN_BATT_AND_BACKUP_BATT,
  NO_MAIN_BATT_HAS_BACKUP_BATT,
  UNKNOWN,
} = locks.LOCK_POWER_MODE;

const isLow = (percent: number | undefined) => typeof percent === 'number' && percent <= 10;

/**
 * If the model can have a backup battery, `powerMode` says which batteries are installed. The warning then
 * requires that all of them are low, and never appears on mains power.
 */
export function isLowBattery(
  { powerMode, batteryValue, battery1Value }: DeviceState,
  canHaveBackupBattery: boolean,
): boolean {
  if (!canHaveBackupBattery) {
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
