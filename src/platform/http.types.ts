export interface HttpRequest {
  url: string;
  method: string;
  headers?: Record<string, string>;
  body?: string;
  /** In ms; 60 seconds by default. */
  timeout?: number;
  signal?: AbortSignal;
}

/** A multipart POST with one file. Sets the `Content-Type` itself. */
export interface HttpUpload {
  url: string;
  headers?: Record<string, string>;
  fields: Record<string, string>;
  file: HttpFile;
}

export interface HttpFile {
  fieldName: string;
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
