export interface HttpRequest {
  /** An absolute URL. */
  url: string;
  method: string;
  headers?: Record<string, string>;
  body?: string;
  /**
   * In ms; 60 seconds by default. Aborts the request instead of just ignoring it, because phones allow only a
   * few connections per host.
   */
  timeout?: number;
  signal?: AbortSignal;
}

/** A multipart POST with one file. Sets the `Content-Type` itself. */
export interface HttpUpload {
  url: string;
  headers?: Record<string, string>;
  /** Sent in this order, before the file. */
  fields: Record<string, string>;
  file: HttpFile;
}

export interface HttpFile {
  /** Name of the form field. */
  fieldName: string;
  /** Path on the phone. */
  path: string;
  /** File name sent to the server. */
  name: string;
  type: string;
}

/** A response with any status, including errors. */
export interface HttpResponse {
  status: number;
  bodyString: string;
}
