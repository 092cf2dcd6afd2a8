import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { decodeId, encodeId } from '../fields';
import { flagBits, isFinger, isPhone, type LockKey } from '../usersAndKeys';
import { expectLength, type LockCommands, lockSuccess, requireFound } from './Commands';

/** Matches keys by the type codes in a list request. */
const typeFilters: Readonly<Record<number, (key: LockKey) => boolean>> = {
  2: isFinger,
  3: isPhone,
  4: (key) => !isFinger(key) && !isPhone(key),
};

export const encodeKey = ({ id, flags, name, userId, rssi }: LockKey) =>
  Buffer.of(...encodeId(id), flags, ...name, userId, rssi);

export const decodeKey = (record: Buffer): LockKey => ({
  id: decodeId(record.subarray(0, 8)),
  flags: record[8] ?? 0,
  name: record.subarray(9, 25),
  userId: record[25] ?? 0,
  rssi: record[26] ?? 0,
});

/**
 * The log has no events for enabling or disabling a fingerprint (`FPM`), so the lock logs these changes as
 * adding.
 */
export function toKeyLogEvent(key: LockKey, change: 'ADD' | 'DELETE' | 'ENABLE' | 'DISABLE') {
  if (isPhone(key)) {
    return `EVENT_PHONE_${change}` as const;
  }
  if (!isFinger(key)) {
    return `EVENT_CARD_${change}` as const;
  }
  return change === 'DELETE' ? 'EVENT_FPM_DELETE' : 'EVENT_FPM_ADD';
}

export const keys: LockCommands = {
  [ble.BLE_P_CMD_KEY_LIST_REQ](lock, payload) {
    const ownerId = payload.at(-1);
    const filters = [...payload.subarray(0, -1)].map((one) => typeFilters[one]);
    const ownerKeys = lock.keys.filter((key) => key.userId === ownerId);
    return lockSuccess(
      ...ownerKeys.filter((key) => filters.some((matches) => matches?.(key))).map(encodeKey),
    );
  },

  [ble.BLE_P_CMD_KEY_EDIT_REQ](lock, payload) {
    expectLength(payload, 27);
    const changed = decodeKey(payload);
    const key = requireFound(
      lock.keys.find(({ id }) => id === changed.id),
      'BLE_ERR_BIZ_KEY_NOT_EXISTS',
    );
    const forbidden = changed.flags & flagBits.forbidden;
    if (forbidden !== (key.flags & flagBits.forbidden)) {
      lock.log.add(toKeyLogEvent(key, forbidden ? 'DISABLE' : 'ENABLE'), key.userId, key);
    }
    Object.assign(key, changed);
    return lockSuccess();
  },

  [ble.BLE_P_CMD_KEY_DELETE_REQ](lock, payload) {
    expectLength(payload, 8);
    const key = requireFound(
      lock.keys.find(({ id }) => id === decodeId(payload)),
      'BLE_ERR_BIZ_KEY_NOT_EXISTS',
    );
    lock.keys = lock.keys.filter((one) => one !== key);
    lock.log.add(toKeyLogEvent(key, 'DELETE'), key.userId, key);
    return lockSuccess();
  },
};
