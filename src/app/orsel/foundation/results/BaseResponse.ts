/** What an operation achieved, as its receiver gets it. */
export class BaseResponse<Data = unknown> {
  constructor(
    private readonly requestType: number,
    private readonly data: Data,
  ) {}

  /** The `DomainType` id of the operation. */
  getRequestType(): number {
    return this.requestType;
  }

  getData(): Data {
    return this.data;
  }
}
