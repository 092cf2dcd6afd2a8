/*
 * Errors that carry what a page receives when its Bluetooth request fails: a `code`, a `message`
 * and, for some, a `type`. The factory functions build them where a request is refused, and
 * `toBleError` unwraps them again or translates any other caught value.
 */
import { BLE_ERROR_TYPE } from './pairingProtocol';

/** Sent to the page when its request fails. */
interface BleError {
  readonly code: number;
  readonly message: string;
  readonly type?: string;
}

export class BleRequestError extends Error {
  override readonly name = 'BleRequestError';

  constructor(readonly error: BleError) {
    super(error.message);
  }
}

const OTHER_ERROR = -1;

export const requestError = (message: string) =>
  new BleRequestError({ code: OTHER_ERROR, message });

export const bluetoothOffError = (message: string) =>
  new BleRequestError({ code: 10_001, message, type: BLE_ERROR_TYPE.BLUETOOTH_NOT_ENABLED });

export const bluetoothUnsupportedError = () =>
  new BleRequestError({
    code: 10_002,
    message: '设备不支持蓝牙，无法配网',
    type: BLE_ERROR_TYPE.BLUETOOTH_NOT_ENABLED,
  });

export const bluetoothDeniedError = () =>
  new BleRequestError({
    code: 10_003,
    message: '请授权蓝牙使用权限后重试',
    type: BLE_ERROR_TYPE.PERMISSION_DENIED,
  });

export function toBleError(
  failure: unknown,
  defaultMessage: string,
  defaultCode = OTHER_ERROR,
): BleError {
  if (failure instanceof BleRequestError) {
    return failure.error;
  }
  // `Object(failure)` lets even null or undefined be destructured; they then lead to the defaults.
  // Only a numeric `errorCode` is passed on, with the default message if its own is empty.
  const { errorCode, message } = Object(failure);
  return typeof errorCode === 'number'
    ? { code: errorCode, message: message || defaultMessage }
    : { code: defaultCode, message: defaultMessage };
}
