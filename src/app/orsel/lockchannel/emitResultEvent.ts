import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { LockMessage } from './LockMessage';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { PayloadReader } from './protocol/PayloadReader';

/** Emits the separate events for messages about binding and unlocking. */
export function emitResultEvent(message: LockMessage) {
  switch (message.cmd) {
    case ble.BLE_CMD_REQ_GET_CERT_REQ:
      AppEventBus.emit(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED, readSerial(message.data));
      break;
    case ble.BLE_CMD_REQ_BOND_RESULT:
      AppEventBus.emit(EventType.EVENT_TYPE_ON_BOND_LOCK_RESULT, message.data);
      break;
    case ble.BLE_CMD_REQ_UNLOCK:
      AppEventBus.emit(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, message.data);
      break;
  }
}

/** A certificate request ends with the lock's serial number (8 bytes), except in the old format. */
function readSerial(request: Uint8Array): string {
  const OLD_REQUEST_LENGTH = 113;
  return request.length === OLD_REQUEST_LENGTH || request.length < 8
    ? ''
    : new PayloadReader(request.slice(-8)).uid();
}
