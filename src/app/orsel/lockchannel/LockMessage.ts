import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { PayloadReader, PayloadTooShort } from './protocol/PayloadReader';
import { readHotspots } from './records/LockHotspot';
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

const retCode = (answer: PayloadReader) => answer.retCode();
const onlyRetCode = (answer: PayloadReader) => ({ retCode: answer.retCode() });
const wholeNumber = (message: PayloadReader) => message.restAsNumber();
const parameterSet = (answer: PayloadReader) => ({
  retCode: answer.retCode(),
  paramID: answer.u8(),
});

/** What the lock's messages say, by their code. Nothing is said where a reader gives undefined. */
const readers = {
  [ble.BLE_P_CMD_KEY_LIST_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? answer.records(KEY_RECORD_LENGTH, readLockKey) : [],
  [ble.BLE_P_CMD_KEY_ADD_START_RET]: (answer: PayloadReader) => {
    const code = answer.retCode();
    return code === 0 ? { retCode: code, taskId: answer.u16() } : { retCode: code };
  },
  [ble.BLE_P_CMD_KEY_ADD_FINISHED]: readKeyAddResult,
  [ble.BLE_P_CMD_KEY_EDIT_RET]: retCode,
  [ble.BLE_P_CMD_KEY_DELETE_RET]: retCode,
  [ble.BLE_P_CMD_SYS_CONFIG_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? readSysConfig(answer) : undefined,
  [ble.BLE_P_CMD_HOTSPOT_LIST_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? readHotspots(answer) : [],
  [ble.BLE_P_CMD_SET_PARAM_RET]: parameterSet,
  [ble.BLE_P_CMD_CLOCK_WRITE_RET]: retCode,
  /** 0 connected, 1 connecting, 100 no such network, 101 joining it failed. */
  [ble.BLE_P_CMD_SNTP_RET]: (answer: PayloadReader) => {
    const code = answer.retCode();
    return code === 0
      ? { retCode: code, timeZone: answer.zone(), timeStamp: answer.clock() }
      : { retCode: code };
  },
  [ble.BLE_P_CMD_PASS_VERIFY_RET]: (answer: PayloadReader) => {
    const code = answer.retCode();
    return answer.remaining > 1
      ? { retCode: code, nextAction: answer.u8(), keyExit: answer.u8() }
      : { retCode: code };
  },
  /** A line break in the text is a backslash and an "r". */
  [ble.BLE_P_CMD_UPDATE_NOTE_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    descript: answer.gbk(answer.u16()),
  }),
  [ble.BLE_P_CMD_UPDATE_START_RET]: onlyRetCode,
  /** 0 an update was found, 1 an upgrade, others none. */
  [ble.BLE_P_CMD_UPDATE_CHECK_RET]: onlyRetCode,
  [ble.BLE_P_CMD_FIRMWARE_ROLLBACK_RET]: onlyRetCode,
  [ble.BLE_P_CLEAR_AUTH_DATA_RET]: retCode,
  [ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET]: retCode,
  [ble.BLE_P_CMD_USER_LIST_RET]: (answer: PayloadReader) =>
    answer.retCode() === 0 ? answer.records(USER_RECORD_LENGTH, readLockUser) : [],
  [ble.BLE_P_CMD_USER_CREATE_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    lockUserId: answer.u8(),
  }),
  [ble.BLE_P_CMD_USER_EDIT_RET]: wholeNumber,
  /** `admCurPhoneDel`: not 0 when the deleted user held this phone's key. */
  [ble.BLE_P_CMD_USER_DELETE_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    admCurPhoneDel: answer.remaining === 1 ? answer.u8() : 0,
  }),
  /** The serial of the lock. */
  [ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI]: (message: PayloadReader) =>
    message.remaining < 8 ? '' : message.skip(message.remaining - 8).uid(),
  [ble.BLE_P_CMD_USER_SET_PASSWORD_RET]: retCode,
  [ble.BLE_P_CMD_USER_DEL_PASSWORD_RET]: wholeNumber,
  [ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_RET]: retCode,
  [ble.BLE_CMD_USER_FPM_REG_GUIDE_REQ]: (message: PayloadReader) => ({
    totalSteps: message.u8(),
    currentStep: message.u8(),
  }),
  [ble.BLE_CMD_LOG_GET_EVENT_COUNT_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    count: answer.u16(),
  }),
  /** Their number comes before them and is not needed. */
  [ble.BLE_CMD_LOG_READ_EVENTS_RET]: (answer: PayloadReader) => ({
    logs: answer.retCode() === 0 ? answer.skip(2).records(LOG_RECORD_LENGTH, readLogRecord) : [],
  }),
  [ble.BLE_CMD_LOG_CLEAR_EVENTS_RET]: onlyRetCode,
  /** The catalogue knows the model by this very text. */
  [ble.BLE_CMD_DEVICE_INFO_RET]: (answer: PayloadReader) => ({
    retCode: answer.retCode(),
    lockSn: answer.uid(),
    deviceModel: answer.name(),
    devStructure: answer.name(),
  }),
  [ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_RET]: parameterSet,
  [ble.BLE_CMD_REQ_GET_CERT_REQ]: (message: PayloadReader) => message.readUpTo(message.remaining),
  /** 0 when the lock is bound. */
  [ble.BLE_CMD_REQ_BOND_RESULT]: wholeNumber,
  /** 0 when the lock has opened. */
  [ble.BLE_CMD_REQ_UNLOCK]: (message: PayloadReader) => message.u16(),
};

/**
 * A lock that refuses to tell these names none, which doesn't say that there are none. What it says where that
 * is so stands here.
 */
const successCodesOfLists: Partial<Record<number, readonly number[]>> = {
  [ble.BLE_P_CMD_KEY_LIST_RET]: [0, BleErrorCode.BLE_ERR_BIZ_KEY_NOT_EXISTS],
  [ble.BLE_P_CMD_USER_LIST_RET]: [0],
  [ble.BLE_CMD_LOG_READ_EVENTS_RET]: [0],
};

type Readers = typeof readers;
type ReadCode = keyof Readers;

/** The messages that say all by their code. */
type PlainCode =
  | typeof ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_REQ
  | typeof ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI
  | typeof ble.BLE_P_CMD_CLOSE_SOCKET_NOTI
  | typeof ble.BLE_P_CMD_LOCK_BUSY_NOTI
  | typeof ble.BLE_CMD_USER_KEY_ID_REQ;

/** What the lock says in a message of this code. */
export type LockMessageData<Code extends ReadCode> = NonNullable<ReturnType<Readers[Code]>>;

/** A message of the lock, as EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE carries it. */
export type LockMessage =
  | { [Code in ReadCode]: { cmd: Code; data: LockMessageData<Code>; isRefusal?: true } }[ReadCode]
  | { cmd: PlainCode; data?: undefined; isRefusal?: undefined };

/** Nothing for a message that says nothing, or that is damaged. */
export function readLockMessage(code: number, payload: Uint8Array): LockMessage | undefined {
  if (!isRead(code)) {
    // One that the app doesn't know may come too; nobody listens for it.
    return { cmd: code as PlainCode };
  }
  try {
    const data = payload.length > 0 ? readers[code](new PayloadReader(payload)) : undefined;
    if (data === undefined) {
      Log('The lock says nothing in its message -> ', code);
      return undefined;
    }
    const isRefusal =
      successCodesOfLists[code]?.includes(new PayloadReader(payload).retCode()) === false;
    // Code and data come from the same row.
    return { cmd: code, data, ...(isRefusal && { isRefusal }) } as LockMessage;
  } catch (error) {
    if (error instanceof PayloadTooShort) {
      Log_W('A message of the lock is damaged -> ', code, error);
      return undefined;
    }
    throw error;
  }
}

const isRead = (code: number): code is ReadCode => code in readers;
