import type { IconName } from '@components/Icon';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { strings } from '@orsel/i18n/strings';
import type { LockState } from '../LockState';
import { type BatteryAppearance, getShowBatteryUI } from './getShowBatteryUI';

const mode = locks.LOCK_POWER_MODE;

/** A battery or outlet. If it is missing or broken, the icon `mark` takes the place of the level. */
export type PowerSource = BatteryAppearance | { readonly mark: IconName; readonly color: string };

export const levelText = (source: PowerSource | undefined) =>
  source && 'batteryValue' in source ? source.batteryValue : '- -';

export interface PowerSupply {
  readonly main?: PowerSource;
  readonly backup?: PowerSource;
  readonly isBackupCharging: boolean;
  readonly advice?: { readonly icon: IconName; readonly text: string; readonly color: string };
}

const GREEN = '#06BF98';
const RED = '#EA5C60';
const ORANGE = '#FCA518';
const LOW_BATTERY = 10;

/** Describes the power supply of a lock that supports a backup battery. */
export function powerSupply(
  card: Pick<CardDeviceInfoModel, 'featuresProfile'>,
  { BatteryIcon, Battery1Icon, OutletIcon }: Container,
  lock: LockState,
): PowerSupply {
  // Names with "battery1" belong to the backup battery.
  const { batteryValue, battery1Value } = lock;
  const icons = typeof BatteryIcon === 'object' ? BatteryIcon : undefined;
  const main = getShowBatteryUI(card, batteryValue, icons);
  const backup = getShowBatteryUI(card, battery1Value, Battery1Icon);
  const outlet = {
    batteryIcon: OutletIcon?.outletPower,
    titleColor: 'black',
    batteryValue: strings('lockDetailPage.batteryStatusPoweredBySocketTitle'),
  };
  const isBackupCharging = lock.battery1Status === 1;
  switch (lock.powerMode) {
    case mode.OUTLET_POWERED_NO_BACKUP_BATT:
      return { main: outlet, ...missingBackup(), isBackupCharging };
    case mode.OUTLET_POWERED_AND_BACKUP_BATT:
      return { main: outlet, backup, isBackupCharging, advice: normalAdvice() };
    case mode.MAIN_BATT_NO_BACKUP_BATT:
      return { main, ...missingBackup(), isBackupCharging };
    case mode.MAIN_BATT_AND_BACKUP_BATT: {
      const isLow = [batteryValue, battery1Value].some((value = 100) => value <= LOW_BATTERY);
      return {
        main,
        backup,
        isBackupCharging,
        advice: isLow ? lowBatteryAdvice() : normalAdvice(),
      };
    }
    case mode.NO_MAIN_BATT_HAS_BACKUP_BATT:
      return { ...missingMain(), backup, isBackupCharging };
    default:
      return { main: getShowBatteryUI(card, undefined, icons), isBackupCharging };
  }
}

const normalAdvice = () =>
  ({
    icon: 'batteryCheckOutline',
    text: strings('lockDetailPage.batteryStatusNormalTitle'),
    color: GREEN,
  }) as const;

const lowBatteryAdvice = () => ({
  icon: 'batteryAlertVariantOutline' as const,
  text: strings('lockDetailPage.batteryLowPowerTip'),
  color: RED,
});

function missingBackup() {
  const icon = 'alertCircleOutline';
  const text = strings('lockDetailPage.batteryStatusBackupBatteryAbnormalTitle');
  return { backup: { mark: icon, color: RED }, advice: { icon, text, color: RED } } as const;
}

function missingMain() {
  const icon = 'alert';
  const text = strings('lockDetailPage.batteryStatusChargingAlertTitle');
  return { main: { mark: icon, color: ORANGE }, advice: { icon, text, color: ORANGE } } as const;
}
