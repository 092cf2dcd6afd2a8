import { randomBytes } from 'node:crypto';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { decodeId, encodeId, u16 } from '../fields';
import type { Lock } from '../Lock';
import { LockError } from '../LockError';
import { storeKey } from '../storeKey';
import { type keyIdPrefixes, type LockKey, newKeyId } from '../usersAndKeys';
import { expectLength, type LockCommands, lockSuccess } from './Commands';
import { decodeKey, encodeKey } from './keys';

const MAX_KEYS = 100;
const NOTHING_FOUND = BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND;

/** How long people take to put a finger or a card on the lock, and how long it waits for them. */
const TOUCH_DELAY_MS = 1000;
const CARD_DELAY_MS = 1500;
const ENROLMENT_TIMEOUT_MS = 5000;

const cards: Readonly<Record<number, keyof typeof keyIdPrefixes>> = {
  0: 'fob',
  6: 'wallet',
  7: 'ic',
  8: 'vCard',
};

/** Locks of the F8 family want the finger fewer times. */
const touches = ({ serial }: Lock): readonly [total: number, asked: number] =>
  /^[23]2/.test(serial) ? [3, 2] : [6, 5];

let lastTask = 0;

export const keyEnrolment: LockCommands = {
  [ble.BLE_P_CMD_KEY_ADD_START_REQ](lock, payload) {
    expectLength(payload, 28);
    if (lock.keys.length >= MAX_KEYS) {
      throw new LockError('BLE_ERR_BIZ_KEY_FULL');
    }
    const [kind = 0] = payload;
    lastTask = (lastTask % 0xffff) + 1;
    startEnrolment(lock, lastTask, kind, decodeKey(payload.subarray(1)));
    return lockSuccess(u16(lastTask));
  },

  [ble.BLE_P_CMD_KEY_ADD_ABORT](lock, payload) {
    expectLength(payload, 2);
    const id = payload.readUInt16LE();
    if (id === 0 || id === lock.enrolment?.id) {
      lock.enrolment = undefined;
    }
    return undefined;
  },

  // The phone's answers to what the lock asks on the way
  [ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_RET]: passAnswer,
  [ble.BLE_CMD_USER_FPM_REG_GUIDE_RET]: passAnswer,
  [ble.BLE_CMD_USER_KEY_ID_RET]: passAnswer,
  [ble.BLE_CMD_REQ_GET_CERT_RET]: passAnswer,
};

function passAnswer({ enrolment }: Lock, payload: Buffer) {
  enrolment?.next(payload);
  return undefined;
}

function startEnrolment(lock: Lock, id: number, kind: number, block: LockKey) {
  let next: (answer: Buffer) => void = () => undefined;
  const task = { id, next: (answer: Buffer) => next(answer) };
  lock.enrolment = task;

  const soon = (delay: number, work: () => void) =>
    lock.runLater(delay, () => {
      if (lock.enrolment === task) {
        work();
      }
    });
  const ask = (command: number, fields: Buffer, then: (answer: Buffer) => void) => {
    next = then;
    lock.say(command, fields);
  };
  const finish = (keyId: string) =>
    soon(0, () => finishEnrolment(lock, id, { ...block, id: keyId }));

  function guideFinger(step: number) {
    const [total, asked] = touches(lock);
    if (step > asked) {
      finish(newKeyId('finger'));
      return;
    }
    soon(TOUCH_DELAY_MS, () =>
      ask(ble.BLE_CMD_USER_FPM_REG_GUIDE_REQ, Buffer.of(total, step), () => guideFinger(step + 1)),
    );
  }

  function askForPhone() {
    ask(ble.BLE_CMD_USER_KEY_ID_REQ, Buffer.alloc(0), (answer) => {
      expectLength(answer, 8);
      const request = Buffer.concat([randomBytes(113), encodeId(lock.serial)]);
      ask(ble.BLE_CMD_REQ_GET_CERT_REQ, request, (certificate) => {
        // It names the phone that it is for.
        if (certificate.subarray(0, 8).equals(answer)) {
          finish(decodeId(answer));
        }
      });
    });
  }

  const cardKind = cards[kind];
  if (lock.faults.enrolmentResult === NOTHING_FOUND) {
    soon(ENROLMENT_TIMEOUT_MS, () => failEnrolment(lock, id, NOTHING_FOUND));
  } else if (kind === 2) {
    guideFinger(1);
  } else if (cardKind) {
    soon(CARD_DELAY_MS, () =>
      ask(ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_REQ, Buffer.alloc(0), () =>
        soon(1000, () => finish(newKeyId(cardKind))),
      ),
    );
  } else if (kind === 1 && !lock.isOverBluetooth) {
    soon(TOUCH_DELAY_MS, askForPhone);
  } else {
    soon(1000, () => finish(kind === 1 ? lock.phoneKey : newKeyId('androidPhone')));
  }
}

function failEnrolment(lock: Lock, taskId: number, result: number) {
  lock.enrolment = undefined;
  lock.say(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(taskId), result);
}

function finishEnrolment(lock: Lock, taskId: number, key: LockKey) {
  const refusal = findKeyError(lock, key) ?? lock.faults.enrolmentResult;
  if (refusal) {
    failEnrolment(lock, taskId, refusal);
    return;
  }
  lock.enrolment = undefined;
  storeKey(lock, key);
  lock.say(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(taskId), 0, encodeKey(key));
}

function findKeyError({ keys }: Lock, { id }: LockKey): number | undefined {
  if (!id) {
    return BleErrorCode.BLE_ERR_BIZ_KEY_DATA_INVALID;
  }
  return keys.some((key) => key.id === id)
    ? BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS
    : undefined;
}
