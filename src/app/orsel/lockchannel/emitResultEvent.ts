import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { LockMessage } from './LockMessage';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { PayloadReader } from './protocol/PayloadReader';

/** The messages that end binding a phone or opening the door have events of their own. */
export function emitResultEvent(message: LockMessage) {
  switch (message.cmd) {
    case ble.BLE_CMD_REQ_GET_CERT_REQ:
      AppEventBus.emit(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED, serialIn(message.data));
      break;
    case ble.BLE_CMD_REQ_BOND_RESULT:
      AppEventBus.emit(EventType.EVENT_TYPE_ON_BOND_LOCK_RESULT, message.data);
      break;
    case ble.BLE_CMD_REQ_UNLOCK:
      AppEventBus.emit(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, message.data);
      break;
  }
}

/** The lock's serial ends its request for a certificate, except in the older, shorter form. */
function serialIn(request: Uint8Array): string {
  const OLD_FORM = 113;
  return request.length === OLD_FORM || request.length < 8
    ? ''
    : new PayloadReader(request.slice(-8)).uid();
}
