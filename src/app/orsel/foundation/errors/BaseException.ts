import { errorCodes } from '../constants/errorCodes';

class CodedError extends Error {}

/** Gives `BaseException` and its kinds the error codes as static members. */
const ErrorWithCodes = Object.assign(CodedError, errorCodes);

/** A failure that the app knows. Screens tell failures apart by request type and code. */
export class BaseException extends ErrorWithCodes {
  override readonly name: string = 'BaseException';
  /** The `DomainType` id of the operation that failed, once its controller has told of it. */
  requestType?: number;

  /** A thrown failure may hold a native module's code as text; that of an operation holds a number. */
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

  getRequestType() {
    return this.requestType;
  }

  setRequestType(requestType: number) {
    this.requestType = requestType;
  }

  /** What the user reads; empty when the failure has no words of its own. */
  getDisplayMessage() {
    return this.displayMessage;
  }

  setDisplayMessage(displayMessage: string) {
    this.displayMessage = displayMessage;
  }
}
