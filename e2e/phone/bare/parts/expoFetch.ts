import { Emitter, expoModule } from '../NativeModuleMock';
import { type Answer, createCancellation, send } from '../network';

interface Init {
  method: string;
  headers: [string, string][];
}

/**
 * expo/ios/Fetch and expo/android/…/fetch, which the app goes round (.env): Android takes the half that has
 * come for the whole when an answer breaks off, and refuses a header with letters beyond ASCII.
 */
export const expoFetch = expoModule('ExpoFetchModule', ({ world, os }) => {
  class NativeResponse extends Emitter {
    readonly life = createCancellation();
    answer?: Answer;

    get status() {
      return this.answer?.status ?? -1;
    }

    get _rawHeaders() {
      return Object.entries(this.answer?.headers ?? {});
    }

    async text() {
      const whole = Promise.race([this.answer?.whole, this.life.calledOff]);
      return String(await (os === 'ios' ? whole : whole.catch(() => this.answer?.firstHalf)));
    }
  }

  class NativeRequest extends Emitter {
    constructor(private readonly response: NativeResponse) {
      super();
    }

    async start(url: string, { method, headers }: Init, body: Uint8Array | null) {
      const odd = headers.find(([, value]) => /[^\t\x20-\x7e]/.test(value));
      if (os === 'android' && odd) {
        throw new Error(`Unexpected char in ${odd.join(' value: ')}`);
      }
      const answer = send(world, { method, url, headers, body });
      this.response.answer = await Promise.race([answer, this.response.life.calledOff]);
    }

    cancel() {
      this.response.life.callOff();
    }
  }

  return { NativeRequest, NativeResponse };
});
