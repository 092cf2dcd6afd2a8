import { BLEException } from '@orsel/foundation/errors/BLEException';
import { BleConstant as ble } from '../BleConstant';
import {
  type AnswerCode,
  isCodeWithData,
  type SanitizerAnswerData,
  type SanitizerSuccessData,
} from '../SanitizerMessage';
import { SanitizerReturnCode } from '../SanitizerReturnCode';
import { sendBleData } from '../sending';
import { BleTimeoutError, type WaitOptions, waitForEvent } from './waitForEvent';

const DEFAULT_TIMEOUT_MS = 5000;

interface BleRequestOptions<Code extends AnswerCode> extends Partial<WaitOptions> {
  readonly payload?: readonly number[];
  /** Selects the right answer if a command has several. */
  readonly isAnswer?: (data: SanitizerAnswerData<Code>) => boolean;
}

/**
 * Sends a command over Bluetooth and returns the sanitizer's answer, which may be a refusal. Throws
 * `BleTimeoutError` if there is no answer. If the connection is lost, the code of the error is the connection
 * state.
 */
export function requestAnyAnswerOverBle<Code extends AnswerCode>(
  command: number,
  answerCode: Code,
  {
    payload = [],
    isAnswer = () => true,
    timeoutMs = DEFAULT_TIMEOUT_MS,
    signal,
  }: BleRequestOptions<Code> = {},
): Promise<SanitizerAnswerData<Code>> {
  return waitForEvent(
    () => sendBleData(command, payload),
    {
      onReceiveData({ cmd, data, msgType }) {
        // TypeScript can't infer the type of the data from its code.
        const answer = data as SanitizerAnswerData<Code>;
        return cmd === answerCode && msgType === ble.MSG_TYPE.BLE && isAnswer(answer)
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
    throw new BLEException(state, 'The connection to the sanitizer was lost');
  }
}

/**
 * Repeats `request` after a timeout, with the next timeout of the list. Throws any other error immediately.
 */
export async function retryOnTimeout<Answer>(
  [timeoutMs = DEFAULT_TIMEOUT_MS, ...laterTimeoutsMs]: readonly number[],
  request: (timeoutMs: number) => Promise<Answer>,
): Promise<Answer> {
  try {
    return await request(timeoutMs);
  } catch (error) {
    if (!(error instanceof BleTimeoutError) || laterTimeoutsMs.length === 0) {
      throw error;
    }
    return retryOnTimeout(laterTimeoutsMs, request);
  }
}

/**
 * Sends a command over Bluetooth and returns the sanitizer's answer. Throws if the sanitizer refuses: the code
 * of the error is then the return code.
 */
export async function requestOverBle<Code extends AnswerCode>(
  command: number,
  answerCode: Code,
  options?: BleRequestOptions<Code>,
): Promise<SanitizerSuccessData<Code>> {
  const answer = await requestAnyAnswerOverBle(command, answerCode, options);
  if (answer.retCode !== SanitizerReturnCode.SUCCESS) {
    throw new BLEException(answer.retCode, 'The sanitizer refuses');
  }
  // Without data, the return code is the only field.
  if (isCodeWithData(answerCode) && Object.keys(answer).length === 1) {
    throw new Error('The answer of the sanitizer contains no data');
  }
  return answer as SanitizerSuccessData<Code>;
}
