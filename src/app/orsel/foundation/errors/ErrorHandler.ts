import { DomainType } from '../constants/DomainType';
import { Log } from '../log/Log';
import { ApiException } from './ApiException';
import { BaseException } from './BaseException';
import { errorMessageFactoryInstance } from './ErrorMessageFactory';
import { expectedSignInCodes } from './expectedFailures';

class ErrorHandler {
  /** Makes what an operation threw, whatever it is, into the failure that its caller gets. */
  _handleError(requestType: number, failure: unknown): BaseException {
    const code = integerCode(codeOf(failure));
    const refusal = failure instanceof ApiException ? failure : undefined;
    const message = errorMessageFactoryInstance._create(requestType, code, refusal?.displayMessage);
    const exception = new BaseException(code, message, refusal?.data);
    exception.setRequestType(requestType);
    return exception;
  }

  /** Whether nobody needs a log of the failure: false only when signing in failed oddly. */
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
  // The platform's way to say that a request never left the phone.
  if (failure instanceof TypeError && failure.message === 'Network request failed') {
    return BaseException.SOCKET_ERROR;
  }
  return undefined;
}

/** Native modules give their codes as text. */
function integerCode(code: number | string | undefined): number | undefined {
  return typeof code === 'string' ? Number.parseInt(code, 10) : code;
}
