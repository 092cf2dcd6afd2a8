import { perWorld } from '../../world/perWorld';
import type { Sanitizer } from './Sanitizer';

class SanitizersAround {
  all: readonly Sanitizer[] = [];
  /** The one that the person looks at. */
  atHand: Sanitizer | undefined;

  add(sanitizer: Sanitizer) {
    this.all = [...this.all, sanitizer];
    this.atHand = sanitizer;
  }

  ofSerial(serial: string): Sanitizer | undefined {
    return this.all.find((one) => one.serial === serial.toUpperCase());
  }
}

export const sanitizersAround = perWorld(() => new SanitizersAround());
