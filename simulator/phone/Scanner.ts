import { sessions } from '../cloud/accounts/Sessions';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { type GetQrText, wrongQrCodes } from './wrongQrCodes';

interface ScanRequest {
  /** Text on the phone's own scan screen. Undefined if the camera view is part of the app. */
  readonly prompt?: string;
  onScanned(code: string): void;
}

/** Reads QR codes for the phone's own scan screen and for the camera view in the app. */
class Scanner {
  private pendingCode: string | undefined;
  private request: ScanRequest | undefined;
  /** By title, newest last. */
  private readonly codes = new Map<string, GetQrText>();

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.close());
  }

  open(request: ScanRequest) {
    this.request = request;
    this.world.events.add({ kind: 'world', title: 'The scanner is open' });
    if (this.pendingCode !== undefined) {
      this.scan(this.pendingCode);
    }
  }

  close() {
    if (this.request) {
      this.request = undefined;
      this.world.events.add({ kind: 'world', title: 'The scanner is closed' });
    }
  }

  addCode(title: string, getText: GetQrText) {
    // If the code exists already, this moves it to the end.
    this.codes.delete(title);
    this.codes.set(title, getText);
  }

  /** Scans a code at once, or as soon as the scanner opens. */
  scan(code: string) {
    this.pendingCode = this.request ? undefined : code;
    this.finish(code);
  }

  /** The user closes the scanner without a scan. */
  leave() {
    this.finish('');
  }

  private finish(code: string) {
    const { request } = this;
    this.close();
    request?.onScanned(code);
  }

  get view() {
    return this.request && { prompt: this.request.prompt, codes: this.visibleCodes() };
  }

  private visibleCodes() {
    // Some codes contain data of the signed-in user.
    const [session] = sessions(this.world).all();
    return [...[...this.codes].reverse(), ...wrongQrCodes(this.world)].flatMap(
      ([title, getText]) => {
        const code = session && getText(session.account);
        return code ? { title, code } : [];
      },
    );
  }
}

export const scanner = perWorld((world) => new Scanner(world));
