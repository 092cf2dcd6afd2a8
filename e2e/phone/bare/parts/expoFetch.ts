import { Emitter, expoModule } from '../NativeModuleMock';
import { createCancellation, type HttpResponse, sendHttpRequest } from '../network';

interface Init {
  method: string;
  headers: [string, string][];
}

/**
 * Mocks expo/fetch (expo/ios/Fetch, expo/android/…/fetch), which the app must not use: on Android, it treats
 * an interrupted response as complete, and rejects headers with non-ASCII characters. The mock does the same,
 * so that tests fail if the app no longer uses React Native's `fetch` (see .env).
 */
export const expoFetch = expoModule('ExpoFetchModule', ({ world, os }) => {
  class NativeResponse extends Emitter {
    readonly cancellation = createCancellation();
    httpResponse?: HttpResponse;

    get status() {
      return this.httpResponse?.status ?? -1;
    }

    get _rawHeaders() {
      return Object.entries(this.httpResponse?.headers ?? {});
    }

    async text() {
      const body = Promise.race([this.httpResponse?.fullBody, this.cancellation.cancelled]);
      return String(await (os === 'ios' ? body : body.catch(() => this.httpResponse?.firstHalf)));
    }
  }

  class NativeRequest extends Emitter {
    constructor(private readonly response: NativeResponse) {
      super();
    }

    async start(url: string, { method, headers }: Init, body: Uint8Array | null) {
      const invalidHeader = headers.find(([, value]) => /[^\t\x20-\x7e]/.test(value));
      if (os === 'android' && invalidHeader) {
        throw new Error(`Unexpected char in ${invalidHeader.join(' value: ')}`);
      }
      const pendingResponse = sendHttpRequest(world, { method, url, headers, body });
      this.response.httpResponse = await Promise.race([
        pendingResponse,
        this.response.cancellation.cancelled,
      ]);
    }

    cancel() {
      this.response.cancellation.cancel();
    }
  }

  return { NativeRequest, NativeResponse };
});
