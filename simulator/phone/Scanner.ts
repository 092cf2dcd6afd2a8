import { sessions } from '../cloud/accounts/Sessions';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { type CodeFor, strayCodes } from './unrelatedQrCodes';

interface Sight {
  /** Written over the picture by the phone's own page, which the person can leave. */
  readonly prompt?: string;
  read(code: string): void;
}

/** What reads QR codes: a page of the phone itself, or the camera's picture in one of the app. */
class Scanner {
  private held: string | undefined;
  private sight: Sight | undefined;
  /** What came last lies nearest. */
  private readonly codes = new Map<string, CodeFor>();

  constructor(private readonly world: World) {
    world.phone.whenAppStarts(() => this.close());
  }

  open(sight: Sight) {
    this.sight = sight;
    this.world.events.add({ kind: 'world', title: 'The phone looks for a QR code' });
    if (this.held !== undefined) {
      this.hold(this.held);
    }
  }

  close() {
    if (this.sight) {
      this.sight = undefined;
      this.world.events.add({ kind: 'world', title: 'The scanner is closed' });
    }
  }

  /** Something shows a code from now on, at which the person can point the phone. */
  show(title: string, codeFor: CodeFor) {
    this.codes.delete(title);
    this.codes.set(title, codeFor);
  }

  /** Points the phone at a code, or will do so as soon as the scanner opens. */
  hold(code: string) {
    this.held = this.sight ? undefined : code;
    this.answer(code);
  }

  leave() {
    this.answer('');
  }

  private answer(code: string) {
    const { sight } = this;
    this.close();
    sight?.read(code);
  }

  /** What the person sees while the scanner is open. */
  get view() {
    return this.sight && { prompt: this.sight.prompt, codes: this.inSight() };
  }

  private inSight() {
    const [session] = sessions(this.world).all();
    return [...[...this.codes].reverse(), ...strayCodes(this.world)].flatMap(([title, codeFor]) => {
      const code = session && codeFor(session.account);
      return code ? { title, code } : [];
    });
  }
}

export const scanner = perWorld((world) => new Scanner(world));
