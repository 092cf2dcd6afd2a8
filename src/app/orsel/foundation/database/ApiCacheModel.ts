/** A REST request that is sent once the network is back. */
export class ApiCacheModel {
  /** Assigned when the row is saved. */
  id?: string | null;

  constructor(
    public url?: string | null,
    public method?: 'GET' | 'POST' | null,
    /** The query or body as JSON. */
    public paramsData?: string | null,
    /** The headers as JSON, without the session ID: it may have expired by the time of sending. */
    public headers?: string | null,
    /** Selects the back end: 0 for `OrselAPI`, any other value for `D1_API`. */
    public resultType?: number | null,
    public createTime?: Date | null,
    /** App event to emit after a success, as JSON: { EventType, data }. */
    public refreshEventData?: string | null,
  ) {}
}
