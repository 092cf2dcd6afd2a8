import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { PayloadReader, PayloadTooShort } from './protocol/PayloadReader';
import { readVisibleNetworks } from './records/LockHotspot';
import { KEY_RECORD_LENGTH, readLockKey } from './records/LockKeyRecord';
import { LOG_RECORD_LENGTH, readLogRecord } from './records/LockLogRecord';
import { readSysConfig } from './records/LockSysConfig';
import { readLockUser, USER_RECORD_LENGTH } from './records/LockUserRecord';
import { readKeyAddResult } from './records/NewKeyInfo';

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onReceiveF8DeviceMessage: LockMessage;
  }
}

const readRetCode = (answer: PayloadReader) => answer.retCode();
const readRetCodeObject = (answer: PayloadReader) => ({ retCode: answer.retCode() });
/** Reads a result code that fills the whole payload, whatever its length. */
const readWholeCode = (answer: PayloadReader) => answer.restAsNumber();
const readParameterResult = (answer: PayloadReader) => ({
  retCode: answer.retCode(),
  paramID: answer.u8(),
});

/** Payload parsers by command code. Messages are dropped if the parser returns undefined. */
const readers = {
  [ble.BLE_P_CMD_KEY_LIST_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? answer.records(KEY_RECORD_LENGTH, readLockKey) : [],
  [ble.BLE_P_CMD_KEY_ADD_START_RET]: (answer: PayloadReader) => {
    const code = answer.retCode();
    return code === 0 ? { retCode: code, taskId: answer.u16() } : { retCode: code };
  },
  [ble.BLE_P_CMD_KEY_ADD_FINISHED]: readKeyAddResult,
  [ble.BLE_P_CMD_KEY_EDIT_RET]: readRetCode,
  [ble.BLE_P_CMD_KEY_DELETE_RET]: readRetCode,
  [ble.BLE_P_CMD_SYS_CONFIG_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? readSysConfig(answer) : undefined,
  [ble.BLE_P_CMD_HOTSPOT_LIST_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? readVisibleNetworks(answer) : [],
  [ble.BLE_P_CMD_SET_PARAM_RET]: readParameterResult,
  [ble.BLE_P_CMD_CLOCK_WRITE_RET]: readRetCode,
  /** `retCode`: 0 connected, 1 connecting, 100 network not found, 101 joining failed. */
  [ble.BLE_P_CMD_SNTP_RET]: (answer: PayloadReader) => {
    const code = answer.retCode();
    return code === 0
      ? { retCode: code, timeZone: answer.zone(), timeStamp: answer.clock() }
      : { retCode: code };
  },
  /** `keyExit`: 1 if the lock already has a key of this phone. */
  [ble.BLE_P_CMD_PASS_VERIFY_RET]: (answer: PayloadReader) => {
    const code = answer.retCode();
    return answer.remaining > 1
      ? { retCode: code, nextAction: answer.u8(), keyExit: answer.u8() }
      : { retCode: code };
  },
  /** Line breaks arrive as a backslash followed by "r". */
  [ble.BLE_P_CMD_UPDATE_NOTE_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    descript: answer.gbk(answer.u16()),
  }),
  [ble.BLE_P_CMD_UPDATE_START_RET]: readRetCodeObject,
  /** `retCode`: 0 and 1 mean new firmware. The app calls it an "update" after 0, an "upgrade" after 1. */
  [ble.BLE_P_CMD_UPDATE_CHECK_RET]: readRetCodeObject,
  [ble.BLE_P_CMD_FIRMWARE_ROLLBACK_RET]: readRetCodeObject,
  [ble.BLE_P_CLEAR_AUTH_DATA_RET]: readRetCode,
  [ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET]: readRetCode,
  [ble.BLE_P_CMD_USER_LIST_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? answer.records(USER_RECORD_LENGTH, readLockUser) : [],
  [ble.BLE_P_CMD_USER_CREATE_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    lockUserId: answer.u8(),
  }),
  [ble.BLE_P_CMD_USER_EDIT_RET]: readWholeCode,
  /** `admCurPhoneDel`: nonzero if the deleted user owned this phone's key. */
  [ble.BLE_P_CMD_USER_DELETE_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    admCurPhoneDel: answer.remaining === 1 ? answer.u8() : 0,
  }),
  /** The payload ends with the lock's serial number. */
  [ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI]: (message: PayloadReader) =>
    message.remaining < 8 ? '' : message.skip(message.remaining - 8).uid(),
  [ble.BLE_P_CMD_USER_SET_PASSWORD_RET]: readRetCode,
  [ble.BLE_P_CMD_USER_DEL_PASSWORD_RET]: readWholeCode,
  [ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_RET]: readRetCode,
  [ble.BLE_CMD_USER_FPM_REG_GUIDE_REQ]: (message: PayloadReader) => ({
    totalSteps: message.u8(),
    currentStep: message.u8(),
  }),
  [ble.BLE_CMD_LOG_GET_EVENT_COUNT_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    count: answer.u16(),
  }),
  /** `skip(2)` skips the number of entries. */
  [ble.BLE_CMD_LOG_READ_EVENTS_RET]: (answer: PayloadReader) => ({
    logs: answer.retCode() === 0 ? answer.skip(2).records(LOG_RECORD_LENGTH, readLogRecord) : [],
  }),
  [ble.BLE_CMD_LOG_CLEAR_EVENTS_RET]: readRetCodeObject,
  [ble.BLE_CMD_DEVICE_INFO_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    lockSn: answer.uid(),
    deviceModel: answer.name(),
    devStructure: answer.name(),
  }),
  [ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_RET]: readParameterResult,
  [ble.BLE_CMD_REQ_GET_CERT_REQ]: (message: PayloadReader) => message.readUpTo(message.remaining),
  /** 0 if the lock has added this phone as a key. */
  [ble.BLE_CMD_REQ_BOND_RESULT]: readWholeCode,
  /** 0 if the lock has opened. */
  [ble.BLE_CMD_REQ_UNLOCK]: (message: PayloadReader) => message.u16(),
};

/**
 * Result codes that come with a valid list. After any other code, the data is empty although the lock may
 * have entries.
 */
const listSuccessCodes: Partial<Record<number, readonly number[]>> = {
  [ble.BLE_P_CMD_KEY_LIST_RET]: [0, BleErrorCode.BLE_ERR_BIZ_KEY_NOT_EXISTS],
  [ble.BLE_P_CMD_USER_LIST_RET]: [0],
  [ble.BLE_CMD_LOG_READ_EVENTS_RET]: [0],
};

type Readers = typeof readers;
type CodeWithData = keyof Readers;

type CodeWithoutData =
  | typeof ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_REQ
  | typeof ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI
  | typeof ble.BLE_P_CMD_CLOSE_SOCKET_NOTI
  | typeof ble.BLE_P_CMD_LOCK_BUSY_NOTI
  | typeof ble.BLE_CMD_USER_KEY_ID_REQ;

export type LockMessageData<Code extends CodeWithData> = NonNullable<ReturnType<Readers[Code]>>;

/**
 * A message from the lock, emitted as EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE. `isRefusal`: the lock refused
 * to send one of the lists in `listSuccessCodes`.
 */
export type LockMessage =
  | {
      [Code in CodeWithData]: { cmd: Code; data: LockMessageData<Code>; isRefusal?: true };
    }[CodeWithData]
  | { cmd: CodeWithoutData; data?: undefined; isRefusal?: undefined };

/** Returns undefined if an expected payload is missing or damaged. */
export function readLockMessage(code: number, payload: Uint8Array): LockMessage | undefined {
  if (!hasReader(code)) {
    // Includes unknown codes, which no listener handles.
    return { cmd: code as CodeWithoutData };
  }
  try {
    const data = payload.length > 0 ? readers[code](new PayloadReader(payload)) : undefined;
    if (data === undefined) {
      Log('The message from the lock is empty -> ', code);
      return undefined;
    }
    const isRefusal =
      listSuccessCodes[code]?.includes(new PayloadReader(payload).retCode()) === false;
    // The compiler can't see that `code` and `data` belong together.
    return { cmd: code, data, ...(isRefusal && { isRefusal }) } as LockMessage;
  } catch (error) {
    if (error instanceof PayloadTooShort) {
      Log_W('The message from the lock is damaged -> ', code, error);
      return undefined;
    }
    throw error;
  }
}

const hasReader = (code: number): code is CodeWithData => code in readers;
