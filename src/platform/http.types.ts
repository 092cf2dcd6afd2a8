export interface HttpRequest {
  /** The full address. */
  url: string;
  method: string;
  headers?: Record<string, string>;
  body?: string;
  /** Trusts the app's own root certificate only. */
  pinned?: boolean;
  /** In ms. Then the request is broken off: a phone has few connections to each host. */
  timeout?: number;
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
export interface HttpAnswer {
  status: number;
  bodyString: string;
}

/** Both functions reject with a TypeError "Network request failed" when there is no answer. */
export interface Http {
  httpRequest(request: HttpRequest): Promise<HttpAnswer>;
  httpUpload(upload: HttpUpload): Promise<HttpAnswer>;
}
