import { randomBytes } from 'node:crypto';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { idField, idIn, u16 } from '../fields';
import type { Lock } from '../Lock';
import { LockRefusal } from '../LockError';
import { storeKey } from '../storeKey';
import { type idBeginnings, type LockKey, newKeyId } from '../usersAndKeys';
import { type Commands, expectLength, good } from './Commands';
import { keyRecord, readKey } from './keys';

const MOST_KEYS = 100;
const NOTHING_FOUND = BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND;

/** How long people take to put a finger or a card on the lock, and how long it waits for them. */
const TOUCH = 1000;
const CARD = 1500;
const PATIENCE = 5000;

const cards: Readonly<Record<number, keyof typeof idBeginnings>> = {
  0: 'fob',
  6: 'wallet',
  7: 'ic',
  8: 'vCard',
};

/** Locks of the F8 family want the finger fewer times. */
const touches = ({ serial }: Lock): readonly [total: number, asked: number] =>
  /^[23]2/.test(serial) ? [3, 2] : [6, 5];

let lastTask = 0;

export const addingKeys: Commands = {
  [ble.BLE_P_CMD_KEY_ADD_START_REQ](lock, payload) {
    expectLength(payload, 28);
    if (lock.keys.length >= MOST_KEYS) {
      throw new LockRefusal('BLE_ERR_BIZ_KEY_FULL');
    }
    const [kind = 0] = payload;
    lastTask = (lastTask % 0xffff) + 1;
    begin(lock, lastTask, kind, readKey(payload.subarray(1)));
    return good(u16(lastTask));
  },

  [ble.BLE_P_CMD_KEY_ADD_ABORT](lock, payload) {
    expectLength(payload, 2);
    const id = payload.readUInt16LE();
    if (id === 0 || id === lock.task?.id) {
      lock.task = undefined;
    }
    return undefined;
  },

  // The phone's answers to what the lock asks on the way
  [ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_RET]: goOn,
  [ble.BLE_CMD_USER_FPM_REG_GUIDE_RET]: goOn,
  [ble.BLE_CMD_USER_KEY_ID_RET]: goOn,
  [ble.BLE_CMD_REQ_GET_CERT_RET]: goOn,
};

function goOn({ task }: Lock, payload: Buffer) {
  task?.next(payload);
  return undefined;
}

function begin(lock: Lock, id: number, kind: number, block: LockKey) {
  let next: (answer: Buffer) => void = () => undefined;
  const task = { id, next: (answer: Buffer) => next(answer) };
  lock.task = task;

  const soon = (delay: number, work: () => void) =>
    lock.soon(delay, () => {
      if (lock.task === task) {
        work();
      }
    });
  const ask = (command: number, fields: Buffer, then: (answer: Buffer) => void) => {
    next = then;
    lock.say(command, fields);
  };
  const finish = (keyId: string) => soon(0, () => end(lock, id, { ...block, id: keyId }));

  function guideFinger(step: number) {
    const [total, asked] = touches(lock);
    if (step > asked) {
      finish(newKeyId('finger'));
      return;
    }
    soon(TOUCH, () =>
      ask(ble.BLE_CMD_USER_FPM_REG_GUIDE_REQ, Buffer.of(total, step), () => guideFinger(step + 1)),
    );
  }

  function askForPhone() {
    ask(ble.BLE_CMD_USER_KEY_ID_REQ, Buffer.alloc(0), (answer) => {
      expectLength(answer, 8);
      const request = Buffer.concat([randomBytes(113), idField(lock.serial)]);
      ask(ble.BLE_CMD_REQ_GET_CERT_REQ, request, (certificate) => {
        // It names the phone that it is for.
        if (certificate.subarray(0, 8).equals(answer)) {
          finish(idIn(answer));
        }
      });
    });
  }

  const cardKind = cards[kind];
  if (lock.tricks.enrolment === NOTHING_FOUND) {
    soon(PATIENCE, () => refuse(lock, id, NOTHING_FOUND));
  } else if (kind === 2) {
    guideFinger(1);
  } else if (cardKind) {
    soon(CARD, () =>
      ask(ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_REQ, Buffer.alloc(0), () =>
        soon(1000, () => finish(newKeyId(cardKind))),
      ),
    );
  } else if (kind === 1 && !lock.overBluetooth) {
    soon(TOUCH, askForPhone);
  } else {
    soon(1000, () => finish(kind === 1 ? lock.phoneKey : newKeyId('androidPhone')));
  }
}

function refuse(lock: Lock, taskId: number, result: number) {
  lock.task = undefined;
  lock.say(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(taskId), result);
}

function end(lock: Lock, taskId: number, key: LockKey) {
  const refusal = refusalOf(lock, key) ?? lock.tricks.enrolment;
  if (refusal) {
    refuse(lock, taskId, refusal);
    return;
  }
  lock.task = undefined;
  storeKey(lock, key);
  lock.say(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(taskId), 0, keyRecord(key));
}

function refusalOf({ keys }: Lock, { id }: LockKey): number | undefined {
  if (!id) {
    return BleErrorCode.BLE_ERR_BIZ_KEY_DATA_INVALID;
  }
  return keys.some((key) => key.id === id)
    ? BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS
    : undefined;
}
