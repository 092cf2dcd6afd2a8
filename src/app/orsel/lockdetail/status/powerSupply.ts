import type { IconName } from '@components/Icon';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { strings } from '@orsel/i18n/strings';
import type { LockState } from '../LockState';
import { type BatteryAppearance, getShowBatteryUI } from './getShowBatteryUI';

const mode = locks.LOCK_POWER_MODE;

/** A source of power as it looks; one that is missing or broken has a mark in place of its value. */
export type PowerSource = BatteryAppearance | { readonly mark: IconName; readonly color: string };

export const levelText = (source: PowerSource | undefined) =>
  source && 'batteryValue' in source ? source.batteryValue : '- -';

export interface PowerSupply {
  readonly main?: PowerSource;
  readonly backup?: PowerSource;
  readonly isCharging: boolean;
  /** What the user should know or do. */
  readonly advice?: { readonly icon: IconName; readonly text: string; readonly color: string };
}

const GOOD = '#06BF98';
const BAD = '#EA5C60';
const ODD = '#FCA518';
const LOW = 10;

/** What a lock with a backup battery runs on. */
export function powerSupply(
  card: Pick<CardDeviceInfoModel, 'featuresProfile'>,
  { BatteryIcon, Battery1Icon, OutletIcon }: Container,
  lock: LockState,
): PowerSupply {
  const { batteryValue, battery1Value } = lock;
  const icons = typeof BatteryIcon === 'object' ? BatteryIcon : undefined;
  const main = getShowBatteryUI(card, batteryValue, icons);
  const backup = getShowBatteryUI(card, battery1Value, Battery1Icon);
  const outlet = {
    batteryIcon: OutletIcon?.outletPower,
    titleColor: 'black',
    batteryValue: strings('lockDetailPage.batteryStatusPoweredBySocketTitle'),
  };
  const isCharging = lock.battery1Status === 1;
  switch (lock.powerMode) {
    case mode.OUTLET_POWERED_NO_BACKUP_BATT:
      return { main: outlet, ...withoutBackup(), isCharging };
    case mode.OUTLET_POWERED_AND_BACKUP_BATT:
      return { main: outlet, backup, isCharging, advice: allIsWell() };
    case mode.MAIN_BATT_NO_BACKUP_BATT:
      return { main, ...withoutBackup(), isCharging };
    case mode.MAIN_BATT_AND_BACKUP_BATT: {
      const isLow = [batteryValue, battery1Value].some((value = 100) => value <= LOW);
      return { main, backup, isCharging, advice: isLow ? chargeSoon() : allIsWell() };
    }
    case mode.NO_MAIN_BATT_HAS_BACKUP_BATT:
      return { ...withoutMain(), backup, isCharging };
    default:
      return { main: getShowBatteryUI(card, undefined, icons), isCharging };
  }
}

const allIsWell = () =>
  ({
    icon: 'batteryCheckOutline',
    text: strings('lockDetailPage.batteryStatusNormalTitle'),
    color: GOOD,
  }) as const;

const chargeSoon = () => ({
  icon: 'batteryAlertVariantOutline' as const,
  text: strings('lockDetailPage.batteryLowPowerTip'),
  color: BAD,
});

function withoutBackup() {
  const icon = 'alertCircleOutline';
  const text = strings('lockDetailPage.batteryStatusBackupBatteryAbnormalTitle');
  return { backup: { mark: icon, color: BAD }, advice: { icon, text, color: BAD } } as const;
}

function withoutMain() {
  const icon = 'alert';
  const text = strings('lockDetailPage.batteryStatusChargingAlertTitle');
  return { main: { mark: icon, color: ODD }, advice: { icon, text, color: ODD } } as const;
}
