import { errorCodes } from '../constants/errorCodes';

class CodedError extends Error {}

/** Adds the error codes as static members. `CodedError` keeps them out of the global `Error`. */
const ErrorWithCodes = Object.assign(CodedError, errorCodes);

/** Base class of the app's errors. Screens distinguish them by request type and code. */
export class BaseException extends ErrorWithCodes {
  override readonly name: string = 'BaseException';
  /**
   * A `DomainType`, set by the controller: the failed operation, or the reason for the failure, such as
   * `OPEN_KEEPALIVE_NOT_ONLINE`.
   */
  requestType?: number;

  /**
   * `code` is a string if it comes from a native module. In errors returned by controllers it is a number.
   */
  constructor(
    public code?: number | string,
    public displayMessage?: string,
    public data?: unknown,
  ) {
    super(displayMessage);
  }

  getCode() {
    return this.code;
  }

  setCode(code: number | string | undefined) {
    this.code = code;
  }

  getData() {
    return this.data;
  }

  setData(data: unknown) {
    this.data = data;
  }

  /** The failed operation, or the reason for the failure: a `DomainType`. */
  getRequestType() {
    return this.requestType;
  }

  setRequestType(requestType: number) {
    this.requestType = requestType;
  }

  /** Message for the user. Empty if there is no specific one. */
  getDisplayMessage() {
    return this.displayMessage;
  }

  setDisplayMessage(displayMessage: string) {
    this.displayMessage = displayMessage;
  }
}
