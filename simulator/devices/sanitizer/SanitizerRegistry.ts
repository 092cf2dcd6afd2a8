import { perWorld } from '../../world/perWorld';
import type { Sanitizer } from './Sanitizer';

class SanitizerRegistry {
  all: readonly Sanitizer[] = [];
  /** The sanitizer that the simulator page controls. */
  current: Sanitizer | undefined;

  add(sanitizer: Sanitizer) {
    this.all = [...this.all, sanitizer];
    this.current = sanitizer;
  }

  findBySerial(serial: string): Sanitizer | undefined {
    return this.all.find((one) => one.serial === serial.toUpperCase());
  }
}

export const sanitizerRegistry = perWorld(() => new SanitizerRegistry());
