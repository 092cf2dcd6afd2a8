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

/** How long users take to touch the lock with a finger or a card. */
const TOUCH_DELAY_MS = 1000;
const CARD_DELAY_MS = 1500;
const ENROLMENT_TIMEOUT_MS = 5000;

const cardKinds: Readonly<Record<number, keyof typeof keyIdPrefixes>> = {
  0: 'fob',
  6: 'wallet',
  7: 'ic',
  8: 'vCard',
};

/**
 * How many times the lock reads a finger, and how many prompts it sends to the phone. F8 locks, whose serials
 * start with 22 or 32, need fewer.
 */
const fingerReads = ({ serial }: Lock): readonly [total: number, prompts: number] =>
  /^[23]2/.test(serial) ? [3, 2] : [6, 5];

let lastEnrolmentId = 0;

export const keyEnrolment: LockCommands = {
  [ble.BLE_P_CMD_KEY_ADD_START_REQ](lock, payload) {
    expectLength(payload, 28);
    if (lock.keys.length >= MAX_KEYS) {
      throw new LockError('BLE_ERR_BIZ_KEY_FULL');
    }
    const [kind = 0] = payload;
    lastEnrolmentId = (lastEnrolmentId % 0xffff) + 1;
    startEnrolment(lock, lastEnrolmentId, kind, decodeKey(payload.subarray(1)));
    return lockSuccess(u16(lastEnrolmentId));
  },

  [ble.BLE_P_CMD_KEY_ADD_ABORT](lock, payload) {
    expectLength(payload, 2);
    // 0 stops any enrolment.
    const id = payload.readUInt16LE();
    if (id === 0 || id === lock.enrolment?.id) {
      lock.enrolment = undefined;
    }
    return undefined;
  },

  // The phone's answers to requests of the lock
  [ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_RET]: forwardAnswer,
  [ble.BLE_CMD_USER_FPM_REG_GUIDE_RET]: forwardAnswer,
  [ble.BLE_CMD_USER_KEY_ID_RET]: forwardAnswer,
  [ble.BLE_CMD_REQ_GET_CERT_RET]: forwardAnswer,
};

function forwardAnswer({ enrolment }: Lock, payload: Buffer) {
  enrolment?.next(payload);
  return undefined;
}

/**
 * `kind`: 1 for the connected phone, 2 for a finger, 3 for another phone, or one of `cardKinds`. `template`:
 * the new key without its ID.
 */
function startEnrolment(lock: Lock, id: number, kind: number, template: LockKey) {
  let handleAnswer: (answer: Buffer) => void = () => undefined;
  const enrolment = { id, next: (answer: Buffer) => handleAnswer(answer) };
  lock.enrolment = enrolment;

  /** Like `lock.runLater`, but does nothing if the enrolment has been stopped. */
  const runLater = (delay: number, work: () => void) =>
    lock.runLater(delay, () => {
      if (lock.enrolment === enrolment) {
        work();
      }
    });
  const sendRequest = (command: number, fields: Buffer, onAnswer: (answer: Buffer) => void) => {
    handleAnswer = onAnswer;
    lock.send(command, fields);
  };
  const finish = (keyId: string) =>
    runLater(0, () => finishEnrolment(lock, id, { ...template, id: keyId }));

  function promptForFinger(step: number) {
    const [total, prompts] = fingerReads(lock);
    if (step > prompts) {
      finish(newKeyId('finger'));
      return;
    }
    runLater(TOUCH_DELAY_MS, () =>
      sendRequest(ble.BLE_CMD_USER_FPM_REG_GUIDE_REQ, Buffer.of(total, step), () =>
        promptForFinger(step + 1),
      ),
    );
  }

  function requestCertificate() {
    sendRequest(ble.BLE_CMD_USER_KEY_ID_REQ, Buffer.alloc(0), (answer) => {
      expectLength(answer, 8);
      // The phone signs the random bytes.
      const request = Buffer.concat([randomBytes(113), encodeId(lock.serial)]);
      sendRequest(ble.BLE_CMD_REQ_GET_CERT_REQ, request, (certificate) => {
        // The certificate starts with the ID of its phone.
        if (certificate.subarray(0, 8).equals(answer)) {
          finish(decodeId(answer));
        }
      });
    });
  }

  const cardKind = cardKinds[kind];
  if (lock.faults.enrolmentResult === NOTHING_FOUND) {
    runLater(ENROLMENT_TIMEOUT_MS, () => failEnrolment(lock, id, NOTHING_FOUND));
  } else if (kind === 2) {
    promptForFinger(1);
  } else if (cardKind) {
    runLater(CARD_DELAY_MS, () =>
      sendRequest(ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_REQ, Buffer.alloc(0), () =>
        runLater(1000, () => finish(newKeyId(cardKind))),
      ),
    );
  } else if (kind === 1 && !lock.isOverBluetooth) {
    // On the hotspot, the app answers the lock's requests. Over Bluetooth, the phone's native module does, so
    // the simulator skips them.
    runLater(TOUCH_DELAY_MS, requestCertificate);
  } else {
    runLater(1000, () => finish(kind === 1 ? lock.phoneKeyId : newKeyId('androidPhone')));
  }
}

function failEnrolment(lock: Lock, enrolmentId: number, result: number) {
  lock.enrolment = undefined;
  lock.send(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(enrolmentId), result);
}

function finishEnrolment(lock: Lock, enrolmentId: number, key: LockKey) {
  const errorCode = findKeyError(lock, key) ?? lock.faults.enrolmentResult;
  if (errorCode) {
    failEnrolment(lock, enrolmentId, errorCode);
    return;
  }
  lock.enrolment = undefined;
  storeKey(lock, key);
  lock.send(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(enrolmentId), 0, encodeKey(key));
}

function findKeyError({ keys }: Lock, { id }: LockKey): number | undefined {
  if (!id) {
    return BleErrorCode.BLE_ERR_BIZ_KEY_DATA_INVALID;
  }
  return keys.some((key) => key.id === id)
    ? BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS
    : undefined;
}
