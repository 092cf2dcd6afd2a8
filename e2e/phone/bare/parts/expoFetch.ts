import { Emitter, expoModule } from '../NativeModuleMock';
import { createCancellation, type HttpResponse, sendHttpRequest } from '../network';

interface Init {
  method: string;
  headers: [string, string][];
}

/**
 * Mocks expo/fetch (expo/ios/Fetch, expo/android/…/fetch). The app doesn't use it (see .env) because of two
 * faults on Android: it treats an interrupted response as complete, and rejects headers with non-ASCII
 * characters.
 */
export const expoFetch = expoModule('ExpoFetchModule', ({ world, os }) => {
  class NativeResponse extends Emitter {
    readonly cancellation = createCancellation();
    answer?: HttpResponse;

    get status() {
      return this.answer?.status ?? -1;
    }

    get _rawHeaders() {
      return Object.entries(this.answer?.headers ?? {});
    }

    async text() {
      const body = Promise.race([this.answer?.fullBody, this.cancellation.cancelled]);
      return String(await (os === 'ios' ? body : body.catch(() => this.answer?.firstHalf)));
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
      const answer = sendHttpRequest(world, { method, url, headers, body });
      this.response.answer = await Promise.race([answer, this.response.cancellation.cancelled]);
    }

    cancel() {
      this.response.cancellation.cancel();
    }
  }

  return { NativeRequest, NativeResponse };
});
