import { BLEException } from '@orsel/foundation/errors/BLEException';
import { BleConstant as ble } from '../BleConstant';
import {
  isRead,
  type ReplyCode,
  type SanitizerAnswer,
  type SanitizerSuccess,
} from '../SanitizerMessage';
import { SanitizerReturnCode } from '../SanitizerReturnCode';
import { sendBleData } from '../sending';
import { NoNews, newsOf, type Waiting } from './waitForEvent';

/** For an answer to which nobody has a reason to wait longer. */
const USUAL_PATIENCE = 5000;

interface Question<Code extends ReplyCode> extends Partial<Waiting> {
  readonly payload?: readonly number[];
  /** Where one command has several answers. */
  readonly isAnswer?: (data: SanitizerAnswer<Code>) => boolean;
}

/**
 * Sends a command over Bluetooth and gives what the sanitizer answers, which may be a refusal. Fails
 * with `NoNews` when it stays silent, and with the state of the link when that is lost.
 */
export function askNearby<Code extends ReplyCode>(
  command: number,
  code: Code,
  { payload = [], isAnswer = () => true, patience = USUAL_PATIENCE, signal }: Question<Code> = {},
): Promise<SanitizerAnswer<Code>> {
  return newsOf(
    () => sendBleData(command, payload),
    {
      onReceiveData({ cmd, data, msgType }) {
        // The type of an answer follows from its code.
        const answer = data as SanitizerAnswer<Code>;
        return cmd === code && msgType === ble.MSG_TYPE.BLE && isAnswer(answer)
          ? answer
          : undefined;
      },
      onBleConnectState: failWhenLost,
    },
    { patience, signal },
  );
}

function failWhenLost(state: number): undefined {
  if (state !== ble.BIND_SUCCESS) {
    throw new BLEException(state, 'The link to the sanitizer is lost');
  }
}

/** Asks again whenever the sanitizer stays silent: once for each of the times to wait. */
export async function insist<Answer>(
  [patience = USUAL_PATIENCE, ...later]: readonly number[],
  ask: (patience: number) => Promise<Answer>,
): Promise<Answer> {
  try {
    return await ask(patience);
  } catch (failure) {
    if (!(failure instanceof NoNews) || later.length === 0) {
      throw failure;
    }
    return insist(later, ask);
  }
}

/** The same for what the sanitizer is expected to do: fails with its return code when it refuses. */
export async function obtainNearby<Code extends ReplyCode>(
  command: number,
  code: Code,
  question?: Question<Code>,
): Promise<SanitizerSuccess<Code>> {
  const answer = await askNearby(command, code, question);
  if (answer.retCode !== SanitizerReturnCode.SUCCESS) {
    throw new BLEException(answer.retCode, 'The sanitizer refuses');
  }
  if (isRead(code) && Object.keys(answer).length === 1) {
    throw new Error('The sanitizer says yes, but not what it was asked for');
  }
  return answer as SanitizerSuccess<Code>;
}
