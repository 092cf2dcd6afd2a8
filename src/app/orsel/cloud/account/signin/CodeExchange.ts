import { ApiException } from '@orsel/foundation/errors/ApiException';
import { isUnanswered } from '../../rest/requestFailures';

const { ERROR_HTTP_LOGIN_CODE_ERROR, DA_ERROR_CLOUD_CODE_INVALID, DA_ERROR_CLOUD_CODE_EXPIRED } =
  ApiException;

/** The message of this error prompts the user to request a new code. */
export const expiredCodeError = () => new ApiException(DA_ERROR_CLOUD_CODE_EXPIRED);

const isWrongCode = ({ code }: { code?: unknown }) =>
  code === ERROR_HTTP_LOGIN_CODE_ERROR || code === DA_ERROR_CLOUD_CODE_INVALID;

/**
 * Redeems SMS codes, for example for a session. A code is valid only once. So if a later step fails and the
 * user tries the same code again, the first result is reused.
 */
export class CodeExchange<Result extends object | string> {
  /** `result` is missing if the response was lost. */
  private last: { readonly code: string; readonly result?: Result } | undefined;

  /** `code` identifies the SMS code. It may include the phone number with which the user signs in. */
  async redeem(code: string, exchange: () => Promise<Result>): Promise<Result> {
    const previous = this.last?.code === code ? this.last : undefined;
    if (previous?.result !== undefined) {
      return previous.result;
    }
    try {
      const result = await exchange();
      this.last = { code, result };
      return result;
    } catch (error) {
      if (isUnanswered(error)) {
        this.last = { code };
      } else if (previous && isWrongCode(Object(error))) {
        // The code isn't wrong: the earlier attempt has used it, but the response was lost.
        throw expiredCodeError();
      }
      throw error;
    }
  }
}
