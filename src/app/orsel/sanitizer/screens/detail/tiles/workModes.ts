/*
 * Links the container categories of the profile to the mode numbers of the sanitizer, for finding
 * a tile's mode and for checking a reported one.
 */
import { BleConstant as ble } from '../../../logic/BleConstant';

const workModes: Readonly<Record<string, number | undefined>> = {
  EpidemicPreventionAndPurificationContainer: ble.DEVICE_WORK_MODE_FANGYI,
  AirDisinfectionContainer: ble.DEVICE_WORK_MODE_XIAODU,
  AirDetectionContainer: ble.DEVICE_WORK_MODE_JIANCE,
  HazeRemovalContainer: ble.DEVICE_WORK_MODE_CHUMAI,
  StandardModeContainer: ble.DEVICE_L5_WORK_MODE_BIAOZHUN,
  StrongModeContainer: ble.DEVICE_L5_WORK_MODE_QIANGLI,
  LongActingModeContainer: ble.DEVICE_L5_WORK_MODE_CHANGXIAO,
};

/**
 * The own-property check keeps inherited names such as `toString` from being taken for a category.
 */
export const workModeFromCategory = (category = ''): number | undefined =>
  Object.hasOwn(workModes, category) ? workModes[category] : undefined;

export const isKnownMode = (mode: number | undefined) => Object.values(workModes).includes(mode);
