import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { u16 } from '../fields';
import { expectLength, type LockCommands, lockSuccess } from './Commands';

export const log: LockCommands = {
  [ble.BLE_CMD_LOG_GET_EVENT_COUNT_REQ]: (lock) => lockSuccess(u16(lock.log.count)),

  [ble.BLE_CMD_LOG_READ_EVENTS_REQ](lock, payload) {
    expectLength(payload, 4);
    const entries = lock.log.read(payload.readUInt16LE(), payload.readUInt16LE(2));
    return lockSuccess(u16(entries.length), ...entries);
  },

  [ble.BLE_CMD_LOG_CLEAR_EVENTS_REQ](lock) {
    lock.log.clear();
    return lockSuccess();
  },
};
