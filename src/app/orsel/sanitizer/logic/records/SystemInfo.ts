import { BleConstant } from '../BleConstant';
import type { DataReader } from '../protocol/DataReader';

const { DEVICE_STATE, SYSTEM_STATE } = BleConstant;

/** `DEVICE_STATE` combines power and connection, so it has other numbers than `SYSTEM_STATE`. */
const deviceStateByPowerState: Partial<Record<number, number>> = {
  [SYSTEM_STATE.POWER_OFF]: DEVICE_STATE.POWER_OFF,
  [SYSTEM_STATE.BOOTING]: DEVICE_STATE.BOOTING,
  [SYSTEM_STATE.SHUTTING_DOWN]: DEVICE_STATE.SHUTTING_DOWN,
  [SYSTEM_STATE.POWER_ON]: DEVICE_STATE.POWER_ON,
};

/** The status of a sanitizer. */
export type SystemInfo = ReturnType<typeof readSystemInfo>;

/**
 * Newer firmware sends more fields. The numbers below are the minimum length of a status that contains the
 * field.
 */
export function readSystemInfo(data: DataReader) {
  const readIfLongEnough = <Fallback>(minLength: number, read: () => number, fallback: Fallback) =>
    data.length >= minLength ? read() : fallback;
  const u8 = () => data.u8();
  const u16 = () => data.u16();

  return {
    /** One of the `DEVICE_WORK_MODE_…` or `DEVICE_L5_WORK_MODE_…` constants. */
    mode: u8(),
    chargeStatus: u8(),
    /** Percent. */
    batteryValue: u8(),
    pm2_5Value: u16(),
    screenState: u8(),
    /** One of the `IONIC_POWER_…` constants. */
    ionicState: u8(),
    /** 0 if the sanitizer's clock isn't set. */
    timingState: u8(),
    languageCode: u8(),
    workIndictingLampStatus: readIfLongEnough(11, u8, 1),
    /** 1 if the ion outlet is blocked. */
    ionicHeadKeepOut: readIfLongEnough(11, u8, 0),
    /** 1 if the distance sensor is on. */
    tofState: readIfLongEnough(12, u8, 0),
    /** One of the `DEVICE_ACCESSORY_TYPE` constants. */
    accessory: readIfLongEnough(22, u8, 0),
    CO2Value: readIfLongEnough(22, u16, 0),
    TVOCValue: readIfLongEnough(22, u16, 0),
    // Pollution levels from 0 (best) to 5 (worst). `…ExceedStandard` is 1 if the gas exceeds its limit.
    pm2_5PollutionValue: readIfLongEnough(22, u8, undefined),
    CO2PollutionValue: readIfLongEnough(22, u8, undefined),
    TVOCPollutionValue: readIfLongEnough(22, u8, undefined),
    CO2ExceedStandard: readIfLongEnough(22, u8, 0),
    TVOCExceedStandard: readIfLongEnough(22, u8, 0),
    CH2OValue: readIfLongEnough(31, u16, undefined),
    CH2OPollutionValue: readIfLongEnough(31, u8, undefined),
    CH2OExceedStandard: readIfLongEnough(31, u8, 0),
    fanLevel: readIfLongEnough(31, u8, 0),
    /** Remaining life of the filter in percent. */
    strainerState: readIfLongEnough(31, u8, undefined),
    /** One of the `NET_WORK_STATE` constants. */
    networkState: readIfLongEnough(31, u8, 0),
    /** The power state as a `DEVICE_STATE`. `CONNECTED` if old firmware doesn't report it. */
    systemState: readIfLongEnough(31, () => toDeviceState(u8()), DEVICE_STATE.CONNECTED),
    doNotDisturbState: readIfLongEnough(31, u8, 0),
    TVOCCO2CH2OIsValid: readIfLongEnough(32, u8, 1),
    /** 1 if the filter has to be replaced soon, 2 if it has been in use for more than nine months. */
    showStrainerTipType: readIfLongEnough(33, u8, 0),
    /** 1 if the screen in the table base of an L5 model is on. */
    l5TableScreenState: readIfLongEnough(34, u8, 0),
    voiceAssistantState: readIfLongEnough(35, u8, 0),
    supportHazeRemoval: readIfLongEnough(36, u8, 1),
  };
}

const toDeviceState = (state: number) => deviceStateByPowerState[state] ?? state;
