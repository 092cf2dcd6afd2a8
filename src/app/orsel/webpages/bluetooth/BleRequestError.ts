import { BLE_ERROR_TYPE } from './pairingProtocol';

/** What a page reads when its request failed. */
interface BleError {
  readonly code: number;
  readonly message: string;
  readonly type?: string;
}

/** The page is told just this. */
export class BleRefusal extends Error {
  override readonly name = 'BleRefusal';

  constructor(readonly error: BleError) {
    super(error.message);
  }
}

const OTHER = -1;

export const refusal = (message: string) => new BleRefusal({ code: OTHER, message });

export const isOff = (message: string) =>
  new BleRefusal({ code: 10_001, message, type: BLE_ERROR_TYPE.BLUETOOTH_NOT_ENABLED });

export const isMissing = () =>
  new BleRefusal({
    code: 10_002,
    message: '设备不支持蓝牙，无法配网',
    type: BLE_ERROR_TYPE.BLUETOOTH_NOT_ENABLED,
  });

export const isForbidden = () =>
  new BleRefusal({
    code: 10_003,
    message: '请授权蓝牙使用权限后重试',
    type: BLE_ERROR_TYPE.PERMISSION_DENIED,
  });

/** The phone's own reason where it gives one; `usual` is what the page reads otherwise. */
export function bleErrorOf(failure: unknown, usual: string, code = OTHER): BleError {
  if (failure instanceof BleRefusal) {
    return failure.error;
  }
  const { errorCode, message } = Object(failure);
  return typeof errorCode === 'number'
    ? { code: errorCode, message: message || usual }
    : { code, message: usual };
}
