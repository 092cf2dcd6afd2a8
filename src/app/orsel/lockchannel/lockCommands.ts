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

export interface AnswerRecovery<Code extends MessageCode> {
  /** Reads the data that the command may have changed. */
  refresh: () => Operation<unknown>;
  /** Returns the lost answer if the refreshed data shows that the lock has executed the command. */
  recoverAnswer?: () => Outcome<MessageData<Code>> | undefined;
}

/**
 * Sends a command to the managed lock. If the answer is lost, waits for the connection and reads from the
 * lock whether the command took effect.
 */
export async function sendLockCommand<Code extends MessageCode>(
  send: Send,
  answerCode: Code,
  { refresh, recoverAnswer }: AnswerRecovery<Code>,
  options?: LockRequestOptions<MessageData<Code>>,
): Operation<MessageData<Code>> {
  const lock = managedLock();
  const { lockSn } = lock;
  const outcome = await lock.requests.sendAndWait(send, answerCode, options);
  if (!outcome.failure) {
    return outcome;
  }
  // ERROR_BLE_ERROR means that the command was never sent.
  if (outcome.failure.code !== errorCodes.ERROR_BLE_ERROR) {
    await PeripheralBleService.getInstance().waitForReconnect();
  }
  // Always starts to refresh the data, but waits for the result only if `recoverAnswer` needs it.
  const reading = refresh();
  const isRefreshed = recoverAnswer && !(await reading).failure;
  // The user may be managing another lock by now.
  const recovered = isRefreshed && lock.lockSn === lockSn ? recoverAnswer() : undefined;
  if (!recovered) {
    return outcome;
  }
  // Normally, `handleMessage` does this when the answer arrives.
  lock.removeLockIfPhoneKeyDeleted({ cmd: answerCode, data: recovered.data } as LockMessage);
  return recovered;
}

/**
 * Like `sendLockCommand`, for commands that overwrite a whole record. Reads the record again after each
 * command. Otherwise, the next command would overwrite the new values with outdated ones.
 */
export function sendLockCommandAndRefresh<Code extends MessageCode>(
  send: Send,
  answerCode: Code,
  refresh: AnswerRecovery<Code>['refresh'],
  recoverAnswer?: AnswerRecovery<Code>['recoverAnswer'],
): Operation<MessageData<Code>> {
  const lock = managedLock();
  const { lockSn } = lock;
  const refreshRecord = async (read = refresh) => {
    const result = await read();
    // If the lock refuses to send the record, a retry wouldn't help.
    const needsRetry = result.failure && !(result.failure instanceof LockRefusal);
    lock.refreshToRetry = needsRetry ? read : undefined;
    return result;
  };
  return lock.runExclusive(async () => {
    if (lock.refreshToRetry) {
      await refreshRecord(lock.refreshToRetry);
    }
    // Don't overwrite the lock's record with an outdated one, or with that of another lock.
    if (lock.refreshToRetry || lock.lockSn !== lockSn) {
      return { failure: new BaseException() };
    }
    const outcome = await sendLockCommand(send, answerCode, {
      refresh: refreshRecord,
      recoverAnswer,
    });
    // Only after a success: otherwise, `sendLockCommand` has already started to read the record.
    if (!outcome.failure && (await refreshRecord()).failure) {
      await PeripheralBleService.getInstance().waitForReconnect();
      await refreshRecord();
    }
    return outcome;
  });
}
