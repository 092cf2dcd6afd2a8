import { BleConstant } from '../BleConstant';
import type { DataReader } from '../protocol/DataReader';

const { DEVICE_STATE, SYSTEM_STATE } = BleConstant;

const shownStates: Partial<Record<number, number>> = {
  [SYSTEM_STATE.POWER_OFF]: DEVICE_STATE.POWER_OFF,
  [SYSTEM_STATE.BOOTING]: DEVICE_STATE.BOOTING,
  [SYSTEM_STATE.SHUTTING_DOWN]: DEVICE_STATE.SHUTTING_DOWN,
  [SYSTEM_STATE.POWER_ON]: DEVICE_STATE.POWER_ON,
};

/** How a sanitizer is doing. */
export type SystemInfo = ReturnType<typeof readSystemInfo>;

/**
 * The status has grown with the firmware. A field counts only when the status is as long as that of
 * the firmware which brought it; older devices get what is true of them.
 */
export function readSystemInfo(data: DataReader) {
  const since = <Otherwise>(length: number, read: () => number, otherwise: Otherwise) =>
    data.length >= length ? read() : otherwise;
  const u8 = () => data.u8();
  const u16 = () => data.u16();

  return {
    /** One of the work modes. */
    mode: u8(),
    chargeStatus: u8(),
    /** Per cent. */
    batteryValue: u8(),
    pm2_5Value: u16(),
    screenState: u8(),
    ionicState: u8(),
    timingState: u8(),
    languageCode: u8(),
    workIndictingLampStatus: since(11, u8, 1),
    ionicHeadKeepOut: since(11, u8, 0),
    tofState: since(12, u8, 0),
    /** A `DEVICE_ACCESSORY_TYPE`. */
    accessory: since(22, u8, 0),
    CO2Value: since(22, u16, 0),
    TVOCValue: since(22, u16, 0),
    pm2_5PollutionValue: since(22, u8, undefined),
    CO2PollutionValue: since(22, u8, undefined),
    TVOCPollutionValue: since(22, u8, undefined),
    CO2ExceedStandard: since(22, u8, 0),
    TVOCExceedStandard: since(22, u8, 0),
    CH2OValue: since(31, u16, undefined),
    CH2OPollutionValue: since(31, u8, undefined),
    CH2OExceedStandard: since(31, u8, 0),
    fanLevel: since(31, u8, 0),
    strainerState: since(31, u8, undefined),
    /** A `NET_WORK_STATE`. */
    networkState: since(31, u8, 0),
    /** A `DEVICE_STATE`. */
    systemState: since(31, () => shownState(u8()), DEVICE_STATE.CONNECTED),
    doNotDisturbState: since(31, u8, 0),
    TVOCCO2CH2OIsValid: since(32, u8, 1),
    showStrainerTipType: since(33, u8, 0),
    l5TableScreenState: since(34, u8, 0),
    voiceAssistantState: since(35, u8, 0),
    supportHazeRemoval: since(36, u8, 1),
  };
}

const shownState = (state: number) => shownStates[state] ?? state;
