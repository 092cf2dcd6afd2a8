import { BLEException } from '@orsel/foundation/errors/BLEException';
import { BleConstant as ble } from '../BleConstant';
import {
  hasReplyData,
  type ReplyCode,
  type SanitizerReplyData,
  type SanitizerSuccessData,
} from '../SanitizerMessage';
import { SanitizerReturnCode } from '../SanitizerReturnCode';
import { sendBleData } from '../sending';
import { BleTimeoutError, type WaitOptions, waitForEvent } from './waitForEvent';

/** For an answer to which nobody has a reason to wait longer. */
const DEFAULT_TIMEOUT_MS = 5000;

interface BleRequestOptions<Code extends ReplyCode> extends Partial<WaitOptions> {
  readonly payload?: readonly number[];
  /** Where one command has several answers. */
  readonly isAnswer?: (data: SanitizerReplyData<Code>) => boolean;
}

/**
 * Sends a command over Bluetooth and gives what the sanitizer answers, which may be a refusal. Fails
 * with `NoNews` when it stays silent, and with the state of the link when that is lost.
 */
export function requestReplyOverBle<Code extends ReplyCode>(
  command: number,
  code: Code,
  {
    payload = [],
    isAnswer = () => true,
    timeoutMs = DEFAULT_TIMEOUT_MS,
    signal,
  }: BleRequestOptions<Code> = {},
): Promise<SanitizerReplyData<Code>> {
  return waitForEvent(
    () => sendBleData(command, payload),
    {
      onReceiveData({ cmd, data, msgType }) {
        // The type of an answer follows from its code.
        const answer = data as SanitizerReplyData<Code>;
        return cmd === code && msgType === ble.MSG_TYPE.BLE && isAnswer(answer)
          ? answer
          : undefined;
      },
      onBleConnectState: failWhenLost,
    },
    { timeoutMs, signal },
  );
}

function failWhenLost(state: number): undefined {
  if (state !== ble.BIND_SUCCESS) {
    throw new BLEException(state, 'The link to the sanitizer is lost');
  }
}

/** Asks again whenever the sanitizer stays silent: once for each of the times to wait. */
export async function retryOnTimeout<Answer>(
  [timeoutMs = DEFAULT_TIMEOUT_MS, ...later]: readonly number[],
  request: (timeoutMs: number) => Promise<Answer>,
): Promise<Answer> {
  try {
    return await request(timeoutMs);
  } catch (error) {
    if (!(error instanceof BleTimeoutError) || later.length === 0) {
      throw error;
    }
    return retryOnTimeout(later, request);
  }
}

/** The same for what the sanitizer is expected to do: fails with its return code when it refuses. */
export async function requestOverBle<Code extends ReplyCode>(
  command: number,
  code: Code,
  question?: BleRequestOptions<Code>,
): Promise<SanitizerSuccessData<Code>> {
  const answer = await requestReplyOverBle(command, code, question);
  if (answer.retCode !== SanitizerReturnCode.SUCCESS) {
    throw new BLEException(answer.retCode, 'The sanitizer refuses');
  }
  if (hasReplyData(code) && Object.keys(answer).length === 1) {
    throw new Error('The sanitizer says yes, but not what it was asked for');
  }
  return answer as SanitizerSuccessData<Code>;
}
