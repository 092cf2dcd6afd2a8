import { ApiException } from '@orsel/foundation/errors/ApiException';
import { isUnanswered } from '../../rest/requestFailures';

const { ERROR_HTTP_LOGIN_CODE_ERROR, DA_ERROR_CLOUD_CODE_INVALID, DA_ERROR_CLOUD_CODE_EXPIRED } =
  ApiException;

/** The message of this error prompts the user to request a new code. */
export const expiredCodeError = () => new ApiException(DA_ERROR_CLOUD_CODE_EXPIRED);

const isWrongCodeError = ({ code: errorCode }: { code?: unknown }) =>
  errorCode === ERROR_HTTP_LOGIN_CODE_ERROR || errorCode === DA_ERROR_CLOUD_CODE_INVALID;

/**
 * Redeems SMS codes, for example for a session. A code is valid only once. So if a later step fails and the
 * user tries the same code again, the first result is reused.
 */
export class CodeExchange<Result extends object | string> {
  /** `result` is missing if the response was lost. */
  private last: { readonly attemptId: string; readonly result?: Result } | undefined;

  /** `attemptId`: the SMS code, or the result of `getAttemptId` if the phone number matters too. */
  async redeem(attemptId: string, exchange: () => Promise<Result>): Promise<Result> {
    const previous = this.last?.attemptId === attemptId ? this.last : undefined;
    if (previous?.result !== undefined) {
      return previous.result;
    }
    try {
      const result = await exchange();
      this.last = { attemptId, result };
      return result;
    } catch (error) {
      if (isUnanswered(error)) {
        this.last = { attemptId };
      } else if (previous && isWrongCodeError(Object(error))) {
        // The code isn't wrong: the earlier attempt has used it, but the response was lost.
        throw expiredCodeError();
      }
      throw error;
    }
  }
}
