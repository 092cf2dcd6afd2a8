import { DomainType } from '../constants/DomainType';
import { Log } from '../log/Log';
import { ApiException } from './ApiException';
import { BaseException } from './BaseException';
import { errorMessageFactoryInstance } from './ErrorMessageFactory';
import { expectedSignInCodes } from './expectedSignInCodes';

class ErrorHandler {
  /**
   * Converts any error of an operation to the exception that the caller gets, with a message for the user.
   */
  _handleError(requestType: number, failure: unknown): BaseException {
    const code = integerCode(codeOf(failure));
    const apiException = failure instanceof ApiException ? failure : undefined;
    const message = errorMessageFactoryInstance._create(
      requestType,
      code,
      apiException?.displayMessage,
    );
    const exception = new BaseException(code, message, apiException?.data);
    exception.setRequestType(requestType);
    return exception;
  }

  /**
   * Despite its name, only checks the error. Returns false for an unexpected error during sign-in, which the
   * app reports to the developers, and true for all other errors.
   */
  filterOtherException({ requestType, code }: BaseException): boolean {
    Log('filterException requestType -> ', requestType, 'code -> ', code);
    const isSigningIn =
      requestType === DomainType.ACCOUNT_CONTROL_GET_CODE ||
      requestType === DomainType.ACCOUNT_CONTROL_LOGIN;
    return !isSigningIn || expectedSignInCodes.has(code);
  }
}

export const errorHandlerInstance = new ErrorHandler();

function codeOf(failure: unknown) {
  if (failure instanceof BaseException) {
    return failure.code;
  }
  // React Native's error if the phone has no network.
  if (failure instanceof TypeError && failure.message === 'Network request failed') {
    return BaseException.SOCKET_ERROR;
  }
  return undefined;
}

/** Native modules report their codes as strings. */
function integerCode(code: number | string | undefined): number | undefined {
  return typeof code === 'string' ? Number.parseInt(code, 10) : code;
}
