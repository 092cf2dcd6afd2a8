import { strings } from '@orsel/i18n/strings';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { SystemInfo } from '../../logic/records/SystemInfo';

// DAN_JI: no accessory. XIAN_KONG: wired controllers in cars. DI_ZUO: table bases.
const { DAN_JI, DI_ZUO, L5_DI_ZUO, R_M3_Ultra, XIAN_KONG, NEW_XIAN_KONG } =
  ble.DEVICE_ACCESSORY_TYPE;
const { NO_CHARGING, NON_STANDARD_ADAPTER_CHARGING } = ble.CHARGE_STATUS;

const LOW_BATTERY_PERCENT = 20;

const ACCESSORIES_WITHOUT_AIR_SENSOR: readonly number[] = [DAN_JI, L5_DI_ZUO, NEW_XIAN_KONG];

export function getWarnings(status: SystemInfo): string[] {
  const { batteryValue, chargeStatus, ionicHeadKeepOut } = status;
  const sanitizerWarnings = [
    batteryValue <= LOW_BATTERY_PERCENT &&
      chargeStatus === NO_CHARGING &&
      strings('sanitizerDeviceDetailPage.powerLowTip'),
    ionicHeadKeepOut !== 0 && strings('sanitizerDeviceDetailPage.ionicHeaderIsKeepOut'),
    chargeStatus === NON_STANDARD_ADAPTER_CHARGING &&
      strings('sanitizerDeviceDetailPage.useNonStandardAdapter'),
  ];
  const accessoryWarnings = ACCESSORIES_WITHOUT_AIR_SENSOR.includes(status.accessory)
    ? []
    : [...airWarnings(status), filterWarning(status)];
  return [...sanitizerWarnings, ...accessoryWarnings].filter((text) => typeof text === 'string');
}

function airWarnings(status: SystemInfo) {
  const { accessory, CO2ExceedStandard, TVOCExceedStandard, CH2OExceedStandard } = status;
  if (CO2ExceedStandard && TVOCExceedStandard && CH2OExceedStandard) {
    // One of these always applies, because the other accessories have no air sensor.
    return [
      accessory === XIAN_KONG && strings('sanitizerDeviceDetailPage.ALLExceedStandardTextForCar'),
      (accessory === DI_ZUO || accessory === R_M3_Ultra) &&
        strings('sanitizerDeviceDetailPage.ALLExceedStandardTextForTable'),
    ];
  }
  return [
    CO2ExceedStandard !== 0 && strings('sanitizerDeviceDetailPage.CO2ExceedStandardText'),
    TVOCExceedStandard !== 0 && strings('sanitizerDeviceDetailPage.TVOCExceedStandardText'),
    CH2OExceedStandard !== 0 && strings('sanitizerDeviceDetailPage.CH2OExceedStandardText'),
  ];
}

function filterWarning({ accessory, showStrainerTipType }: SystemInfo) {
  if (accessory !== DI_ZUO) {
    return undefined;
  }
  switch (showStrainerTipType) {
    // The filter should be replaced soon.
    case 1:
      return strings('sanitizerDeviceDetailPage.StrainerInsufficientSurplusText');
    // The filter has been in use for more than nine months.
    case 2:
      return strings('sanitizerDeviceDetailPage.StrainerInsufficientSurplusAfterUseText');
    default:
      return undefined;
  }
}
