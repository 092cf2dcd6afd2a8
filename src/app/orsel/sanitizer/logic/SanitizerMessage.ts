import { BleConstant as ble } from './BleConstant';
import { DataReader } from './protocol/DataReader';
import { readCleaningTimes } from './records/CleaningTimes';
import { readFactoryParameters } from './records/FactoryParameters';
import { readVersions } from './records/SanitizerVersions';
import { readShutdownTask, TASK_LENGTH } from './records/ShutdownTask';
import { readSystemInfo } from './records/SystemInfo';
import { readNetworkCredentials, readNetworkListPage } from './records/wifiNetworks';

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onReceiveData: SanitizerMessage;
    onReceiveAccessoryData: AccessoryMessage;
  }
}

/** Parsers for the data after the return code, one for each `cmd` whose answer contains data. */
const readers = {
  [ble.CMD_GET_SYSTEM_INFO_ACK]: (data: DataReader) => ({ systemInfo: readSystemInfo(data) }),
  [ble.CMD_GET_SYSTEM_VERSION_ACK]: (data: DataReader) => ({ upDataInfo: readVersions(data) }),
  [ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK]: (data: DataReader) => ({
    taskList: data.records(TASK_LENGTH, readShutdownTask),
  }),
  /** Identifies the `FirmwareChunk` that the sanitizer confirms. */
  [ble.CMD_SET_UPDATA_START_ACK]: (data: DataReader) => ({ pageType: data.u8(), tag: data.u16() }),
  [ble.CMD_GET_BIND_RANDOM_CODE_ACK]: (data: DataReader) => ({
    randomCode: data.hex(data.remaining),
  }),
  [ble.CMD_GET_DEVICE_INFO_ACK]: readFactoryParameters,
  [ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME_ACK]: readCleaningTimes,
  /**
   * Totals since the sanitizer was made. `degassingTime` is the time in strong mode, and `rechargeTime`
   * is the number of charges.
   */
  [ble.CMD_GET_SYSTEM_RECORD_ACK]: (data: DataReader) => ({
    ionicTime: data.u32(),
    systemTime: data.u32(),
    degassingTime: data.u32(),
    rechargeTime: data.u32(),
  }),
  [ble.CMD_GET_DEVICE_LANGUAGE_ACK]: (data: DataReader) => ({ languageCode: data.u8() }),
  /** 1 in upgrade mode. */
  [ble.CMD_GET_DEVICE_MODE_ACK]: (data: DataReader) => ({ mode: data.u8() }),
  [ble.CMD_GET_UPGRADE_RECORD_ACK]: (data: DataReader) => ({
    upgradeRecord: {
      /** 1 if a firmware transfer was interrupted. The other fields then contain its position. */
      status: data.u32(),
      pkgVersion: data.u32(),
      fileName: data.text(32),
      offset: data.u32(),
    },
  }),
  [ble.CMD_GET_AUTH_INFO_ACK]: (data: DataReader) => ({
    localAuthKey: data.hex(16),
    isActive: data.u8(),
    /** When the sanitizer was first used, as Unix time in seconds. */
    activeTime: data.i32(),
    /** Some firmware versions omit this last byte. */
    hadBond: data.length === 22 ? data.u8() : undefined,
  }),
  [ble.CMD_GET_WIFI_LIST_ACK]: readNetworkListPage,
  /** The accessory has joined the network if `dataType` is 1 and `result` is 0. */
  [ble.CMD_SEND_WIFI_INFO_ACK]: (data: DataReader) => ({ dataType: data.u8(), result: data.u8() }),
  [ble.CMD_GET_DEVICE_WIFI_INFO_ACK]: (data: DataReader) => ({
    wifiInfo: readNetworkCredentials(data),
  }),
  [ble.CMD_GET_SLEEP_MODE_TIME_ACK]: (data: DataReader) => ({
    status: data.u8(),
    /** Whole hours. */
    sleepModeStartTime: data.u8(),
    sleepModeEndTime: data.u8(),
    /** 1 if the screen stays on. */
    screenStatus: data.u8(),
  }),
  [ble.CMD_GET_POWER_UP_AUTO_TURN_ON_ACK]: (data: DataReader) => ({ status: data.u8() }),
};

const codesWithoutData = [
  ble.CMD_SET_FAN_LEVEL_ACK,
  ble.CMD_SET_SLEEP_MODE_TIME_ACK,
  ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK,
  ble.CMD_SET_NO_DISTURB_MODE_ACK,
  ble.CMD_SEND_FIRMWARE_UPDATE_ACK,
  ble.CMD_SET_SYSTEM_WORK_INDICATING_LAMP_STATE_ACK,
  ble.CMD_SET_L5_TABLE_SCREEN_STATE_ACK,
  ble.CMD_SET_DEVICE_LANGUAGE_ACK,
  ble.CMD_SET_POWER_UP_AUTO_TURN_ON_ACK,
  ble.CMD_SET_SYSTEM_WORK_MODE_ACK,
  ble.CMD_SET_SYSTEM_SCREEN_STATE_ACK,
  ble.CMD_SET_SYSTEM_SHUT_DOWN_ACK,
  ble.CMD_SYNC_TIME_STAMP_TO_DEVICE_ACK,
  ble.CMD_SET_AUTO_DISINFECT_TIME_ACK,
  ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME_ACK,
  ble.CMD_SET_CHANGE_UPDATA_MODE_ACK,
  ble.CMD_SET_AUTO_DISINFECT_STATUS_ACK,
  ble.CMD_SET_VOICE_ASSISTANT_STATUS_ACK,
  ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK,
] as const;

type Readers = typeof readers;
type CodeWithData = keyof Readers;
type CodeWithoutData = (typeof codesWithoutData)[number];

/** Answers whose fields are never missing. */
type CodeWithRequiredData =
  | typeof ble.CMD_GET_SYSTEM_INFO_ACK
  | typeof ble.CMD_GET_SYSTEM_VERSION_ACK
  | typeof ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK;

interface AnswerStatus {
  /** 0 for success, otherwise an error code, such as those in `SanitizerReturnCode`. */
  readonly retCode: number;
}

type ReadFields<Code extends CodeWithData> = ReturnType<Readers[Code]>;
type MissingFields<Code extends CodeWithData> = {
  readonly [Field in keyof ReadFields<Code>]?: undefined;
};

/**
 * The content of an answer with this code. It has either all fields or, usually after a refusal, only the
 * return code. So a check of one field narrows the type of all.
 */
type AnswerData<Code extends CodeWithData> = AnswerStatus &
  (ReadFields<Code> | (Code extends CodeWithRequiredData ? never : MissingFields<Code>));

export type SanitizerAnswer =
  | {
      [Code in CodeWithData]: { readonly cmd: Code; readonly data: AnswerData<Code> };
    }[CodeWithData]
  | {
      [Code in CodeWithoutData]: { readonly cmd: Code; readonly data: AnswerStatus };
    }[CodeWithoutData];

export type AnswerCode = SanitizerAnswer['cmd'];
export type SanitizerAnswerData<Code extends AnswerCode> = Extract<
  SanitizerAnswer,
  { readonly cmd: Code }
>['data'];
export type SanitizerSuccessData<Code extends AnswerCode> = AnswerStatus &
  (Code extends CodeWithData ? ReadFields<Code> : unknown);

interface Origin {
  /** MAC address of the Bluetooth connection, or the sender of the MQTT message. */
  readonly deviceId?: string;
  /** The channel: one of the `MSG_TYPE` constants of `BleConstant`. */
  readonly msgType: number;
}

export type SanitizerMessage = SanitizerAnswer & Origin;

/** A message from the accessory itself, not from the sanitizer. */
export interface AccessoryMessage extends Origin {
  /** One of the `ACCESSORY_MSG_CMD` constants of `BleConstant`. */
  readonly cmd: number;
  readonly value: unknown;
}

/** Returns undefined if the app doesn't know the answer, or if required data is missing. */
export function readSanitizerAnswer(cmd: number, payload: Uint8Array): SanitizerAnswer | undefined {
  const retCode = new DataReader(payload).u16();
  if (isCodeWithoutData(cmd)) {
    return { cmd, data: { retCode } };
  }
  if (!isCodeWithData(cmd)) {
    return undefined;
  }
  const data = new DataReader(payload.subarray(2));
  // An empty task list has no bytes.
  if (data.length === 0 && cmd !== ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK) {
    const requiresData =
      cmd === ble.CMD_GET_SYSTEM_INFO_ACK || cmd === ble.CMD_GET_SYSTEM_VERSION_ACK;
    return requiresData ? undefined : { cmd, data: { retCode } };
  }
  // TypeScript can't infer that `cmd` and the parsed data belong together.
  return { cmd, data: { retCode, ...readers[cmd](data) } } as SanitizerAnswer;
}

const isCodeWithoutData = (cmd: number): cmd is CodeWithoutData =>
  codesWithoutData.some((code) => code === cmd);
export const isCodeWithData = (cmd: number): cmd is CodeWithData => cmd in readers;
