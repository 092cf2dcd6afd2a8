import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** The phone's page that reads a QR code. */
class Scanner {
  private code: string | undefined;
  private read: ((code: string) => void) | undefined;

  constructor(private readonly world: World) {}

  get isOpen(): boolean {
    return this.read !== undefined;
  }

  open(prompt: string): Promise<string> {
    this.leave();
    this.world.events.add({ kind: 'link', title: 'The scanner', text: prompt });
    return new Promise((resolve) => {
      this.read = resolve;
      this.look();
    });
  }

  /** The person may hold up a code before the scanner is open. */
  hold(code: string) {
    this.code = code;
    this.look();
  }

  leave() {
    this.read?.('');
    this.read = undefined;
  }

  private look() {
    if (!this.read || this.code === undefined) {
      return;
    }
    this.read(this.code);
    this.read = undefined;
    this.code = undefined;
  }
}

export const scanner = perWorld((world) => new Scanner(world));
