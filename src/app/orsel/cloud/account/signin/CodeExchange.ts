import { ApiException } from '@orsel/foundation/errors/ApiException';
import { isUnanswered } from '../../rest/unanswered';

const { ERROR_HTTP_LOGIN_CODE_ERROR, DA_ERROR_CLOUD_CODE_INVALID, DA_ERROR_CLOUD_CODE_EXPIRED } =
  ApiException;

/** For a code that nobody takes any more: the user is told to get another. */
export const expiredCodeError = () => new ApiException(DA_ERROR_CLOUD_CODE_EXPIRED);

const isWrongCode = ({ code }: { code?: unknown }) =>
  code === ERROR_HTTP_LOGIN_CODE_ERROR || code === DA_ERROR_CLOUD_CODE_INVALID;

/**
 * Gives what a code from an SMS is good for. That counts once, but the sign-in may break off later:
 * the next attempt with the same code then goes on from there.
 */
export class CodeExchange<Given extends object | string> {
  /** Without `given`, the answer was lost. */
  private last: { readonly code: string; readonly given?: Given } | undefined;

  async redeem(code: string, exchange: () => Promise<Given>): Promise<Given> {
    const before = this.last?.code === code ? this.last : undefined;
    if (before?.given !== undefined) {
      return before.given;
    }
    try {
      const given = await exchange();
      this.last = { code, given };
      return given;
    } catch (error) {
      if (isUnanswered(error)) {
        this.last = { code };
      } else if (before && isWrongCode(Object(error))) {
        throw expiredCodeError();
      }
      throw error;
    }
  }
}
