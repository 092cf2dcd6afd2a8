export interface HttpRequest {
  /** The full address. */
  url: string;
  method: string;
  headers?: Record<string, string>;
  body?: string;
  /** In ms. Then the request is broken off: a phone has few connections to each host. */
  timeout?: number;
  /** Breaks it off when nobody wants the answer any more. */
  signal?: AbortSignal;
}

/** A POST of a multipart form with one file. It brings its own content type. */
export interface HttpUpload {
  url: string;
  headers?: Record<string, string>;
  /** In this order, before the file. */
  fields: Record<string, string>;
  file: HttpFile;
}

export interface HttpFile {
  /** The name of its part in the form. */
  part: string;
  /** Where it lies on the phone. */
  path: string;
  /** What the server is told. */
  name: string;
  type: string;
}

/** Any answer, whatever its status. */
export interface HttpResponse {
  status: number;
  bodyString: string;
}
