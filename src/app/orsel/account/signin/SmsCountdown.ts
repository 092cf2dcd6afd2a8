import { observable } from 'mobx';

const SECONDS = 60;

type Every = (milliseconds: number, work: () => void) => () => void;

/** The time until another code may be asked for. */
export class SmsCountdown {
  /** 0 when it doesn't run. */
  @observable accessor secondsLeft = 0;
  private stop: (() => void) | undefined;

  /** `every` is the store's own, so that the countdown ends with the screen. */
  constructor(private readonly every: Every) {}

  get isRunning(): boolean {
    return this.secondsLeft > 0;
  }

  /** Begins anew when it runs already. */
  start(): void {
    this.stop?.();
    this.secondsLeft = SECONDS;
    // Ticks are not counted: they rest while the user looks for the code in another app.
    const end = Date.now() + SECONDS * 1000;
    this.stop = this.every(1000, () => {
      this.secondsLeft = Math.max(Math.round((end - Date.now()) / 1000), 0);
      if (!this.isRunning) {
        this.stop?.();
      }
    });
  }

  /** What the button for the code says. In the first second it keeps its own words. */
  caption(words: string, secondsText: string): string {
    const isCounting = this.isRunning && this.secondsLeft < SECONDS;
    return isCounting ? `${this.secondsLeft}${secondsText}` : words;
  }
}
