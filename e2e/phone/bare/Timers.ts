import type { Clock } from '@simulator/world/Clock';

type Work = (...args: unknown[]) => void;

/** One frame of the screen, in ms. */
const FRAME = 16;

/** The timers of a program, which go by the clock of its phone and have numbers for names. */
export class Timers {
  private readonly running = new Map<number, () => void>();
  private last = 0;

  constructor(
    private readonly clock: Clock,
    private readonly guarded: (work: () => void) => () => void,
  ) {}

  readonly globals = {
    setTimeout: (work: Work, ms?: number, ...args: unknown[]) =>
      this.start(ms, () => work(...args)),
    setInterval: (work: Work, ms?: number, ...args: unknown[]) =>
      this.start(ms, () => work(...args), true),
    requestAnimationFrame: (draw: Work) => this.start(FRAME, () => draw(this.clock.now())),
    clearTimeout: (id: number) => this.stop(id),
    clearInterval: (id: number) => this.stop(id),
    cancelAnimationFrame: (id: number) => this.stop(id),
  };

  private start(ms = 0, work: () => void, repeats = false): number {
    this.last += 1;
    this.wait(this.last, ms, this.guarded(work), repeats);
    return this.last;
  }

  private wait(id: number, ms: number, work: () => void, repeats: boolean) {
    const callOff = this.clock.schedule(ms, () => {
      this.running.delete(id);
      if (repeats) {
        this.wait(id, ms, work, repeats);
      }
      work();
    });
    this.running.set(id, callOff);
  }

  private stop(id: number) {
    this.running.get(id)?.();
    this.running.delete(id);
  }
}
