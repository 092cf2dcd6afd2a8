import type { Clock } from '@simulator/world/Clock';

type Callback = (...args: unknown[]) => void;

const FRAME_MS = 16;

/** Timers that follow the phone's clock. Their IDs are numbers, as in React Native. */
export class Timers {
  private readonly cancelById = new Map<number, () => void>();
  private lastId = 0;

  constructor(
    private readonly clock: Clock,
    private readonly withCrashHandling: (callback: () => void) => () => void,
  ) {}

  readonly globals = {
    setTimeout: (callback: Callback, ms?: number, ...args: unknown[]) =>
      this.start(ms, () => callback(...args)),
    setInterval: (callback: Callback, ms?: number, ...args: unknown[]) =>
      this.start(ms, () => callback(...args), /* repeats */ true),
    requestAnimationFrame: (draw: Callback) => this.start(FRAME_MS, () => draw(this.clock.now())),
    clearTimeout: (id: number) => this.stop(id),
    clearInterval: (id: number) => this.stop(id),
    cancelAnimationFrame: (id: number) => this.stop(id),
  };

  private start(ms = 0, callback: () => void, repeats = false): number {
    this.lastId += 1;
    this.schedule(this.lastId, ms, this.withCrashHandling(callback), repeats);
    return this.lastId;
  }

  private schedule(id: number, ms: number, callback: () => void, repeats: boolean) {
    const cancel = this.clock.schedule(ms, () => {
      this.cancelById.delete(id);
      if (repeats) {
        this.schedule(id, ms, callback, repeats);
      }
      callback();
    });
    this.cancelById.set(id, cancel);
  }

  private stop(id: number) {
    this.cancelById.get(id)?.();
    this.cancelById.delete(id);
  }
}
