/** A REST request that waits for the network. */
export class ApiCacheModel {
  /** Set when it is saved. */
  id?: string | null;

  constructor(
    public url?: string | null,
    public method?: 'GET' | 'POST' | null,
    /** JSON text of the query or the body. */
    public paramsData?: string | null,
    /** JSON text. Never a session id: by the time of sending it may have ended. */
    public headers?: string | null,
    /** 0 for the back end of `OrselAPI`, anything else for that of `D1_API`. */
    public resultType?: number | null,
    public createTime?: Date | null,
    /** JSON text { EventType, data } of the app event that follows a success. */
    public refreshEventData?: string | null,
  ) {}
}
