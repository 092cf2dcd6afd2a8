import { sessions } from '../cloud/accounts/Sessions';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { type GetQrText, unrelatedQrCodes } from './unrelatedQrCodes';

interface ScanRequest {
  /** Written over the picture by the phone's own page, which the person can leave. */
  readonly prompt?: string;
  read(code: string): void;
}

/** What reads QR codes: a page of the phone itself, or the camera's picture in one of the app. */
class Scanner {
  private held: string | undefined;
  private request: ScanRequest | undefined;
  /** What came last lies nearest. */
  private readonly codes = new Map<string, GetQrText>();

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.close());
  }

  open(request: ScanRequest) {
    this.request = request;
    this.world.events.add({ kind: 'world', title: 'The phone looks for a QR code' });
    if (this.held !== undefined) {
      this.scan(this.held);
    }
  }

  close() {
    if (this.request) {
      this.request = undefined;
      this.world.events.add({ kind: 'world', title: 'The scanner is closed' });
    }
  }

  /** Something shows a code from now on, at which the person can point the phone. */
  addCode(title: string, codeFor: GetQrText) {
    this.codes.delete(title);
    this.codes.set(title, codeFor);
  }

  /** Points the phone at a code, or will do so as soon as the scanner opens. */
  scan(code: string) {
    this.held = this.request ? undefined : code;
    this.answer(code);
  }

  leave() {
    this.answer('');
  }

  private answer(code: string) {
    const { request } = this;
    this.close();
    request?.read(code);
  }

  /** What the person sees while the scanner is open. */
  get view() {
    return this.request && { prompt: this.request.prompt, codes: this.inSight() };
  }

  private inSight() {
    const [session] = sessions(this.world).all();
    return [...[...this.codes].reverse(), ...unrelatedQrCodes(this.world)].flatMap(
      ([title, codeFor]) => {
        const code = session && codeFor(session.account);
        return code ? { title, code } : [];
      },
    );
  }
}

export const scanner = perWorld((world) => new Scanner(world));
