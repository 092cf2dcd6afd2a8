import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { managedLock } from './BleMessageController';
import type { LockMessage } from './LockMessage';
import {
  LockRefusal,
  type LockRequestOptions,
  type MessageCode,
  type MessageData,
} from './LockRequests';
import { PeripheralBleService } from './PeripheralBleService';

type Send = () => Operation<unknown>;

/** How to find out what has come of an order whose answer is lost. */
export interface AnswerRecovery<Of extends MessageCode> {
  /** Has the lock tell anew what the order may have changed. */
  refresh: () => Operation<unknown>;
  /** The answer that was lost, where what the lock has told shows that it has carried the order out. */
  recoverAnswer?: () => Outcome<MessageData<Of>> | undefined;
}

/**
 * Gives the managed lock an order. Where the answer is lost, the lock tells what has come of it, once a broken link is
 * back.
 */
export async function sendLockCommand<Of extends MessageCode>(
  send: Send,
  code: Of,
  { refresh, recoverAnswer }: AnswerRecovery<Of>,
  options?: LockRequestOptions<MessageData<Of>>,
): Operation<MessageData<Of>> {
  const lock = managedLock();
  const { lockSn } = lock;
  const outcome = await lock.requests.sendAndWait(send, code, options);
  if (!outcome.failure) {
    return outcome;
  }
  // What didn't even go out has changed nothing.
  if (outcome.failure.code !== errorCodes.ERROR_BLE_ERROR) {
    await PeripheralBleService.getInstance().waitForReconnect();
  }
  const reading = refresh();
  const isKnown = recoverAnswer && !(await reading).failure;
  // The user may be at another door by now, whose lock tells nothing of this one.
  const lost = isKnown && lock.lockSn === lockSn ? recoverAnswer() : undefined;
  if (!lost) {
    return outcome;
  }
  lock.forgetLockIfPhoneDeleted({ cmd: code, data: lost.data } as LockMessage);
  return lost;
}

/**
 * The same for an order that names all of a record, not only what it changes: the next one goes out when the lock has
 * told what it has now, whatever it has answered. Who hears that it went well finds it done.
 */
export function sendLockCommandAndRead<Of extends MessageCode>(
  send: Send,
  code: Of,
  refresh: AnswerRecovery<Of>['refresh'],
  recoverAnswer?: AnswerRecovery<Of>['recoverAnswer'],
): Operation<MessageData<Of>> {
  const lock = managedLock();
  const { lockSn } = lock;
  const readNow = async (ask = refresh) => {
    const told = await ask();
    // One that refuses to tell it would refuse the next time too.
    const isUntold = told.failure && !(told.failure instanceof LockRefusal);
    lock.pendingRead = isUntold ? ask : undefined;
    return told;
  };
  return lock.runExclusive(async () => {
    if (lock.pendingRead) {
      await readNow(lock.pendingRead);
    }
    // An order that names the record as it was before would undo what has been done since.
    if (lock.pendingRead || lock.lockSn !== lockSn) {
      return { failure: new BaseException() };
    }
    const outcome = await sendLockCommand(send, code, { refresh: readNow, recoverAnswer });
    if (!outcome.failure && (await readNow()).failure) {
      await PeripheralBleService.getInstance().waitForReconnect();
      await readNow();
    }
    return outcome;
  });
}
