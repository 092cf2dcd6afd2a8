import type { ThemeReport } from './ThemeReport';

/** How long the one message waits for the other, in milliseconds. */
const PATIENCE = 3000;

/** Runs `work` later, unless the function that it gives back is called. */
type After = (milliseconds: number, work: () => void) => () => void;

/**
 * When a lock has done what it was asked for, two messages come, in either order: how it went, and that
 * the cloud's lists have changed. Both together are one piece of news, and so are the reports of several
 * things that the lock has done at a time. One that stays alone is news all the same.
 */
export class PushPairing {
  private reports: readonly ThemeReport[] = [];
  private callOff: (() => void) | undefined;

  constructor(
    private readonly after: After,
    /** Gets all reports that have come since the last news; there may be none. */
    private readonly onNews: (reports: readonly ThemeReport[]) => void,
  ) {}

  /** `isUrgent`: no further message is to be waited for. */
  hear(report: ThemeReport, isUrgent: boolean): void {
    this.reports = [...this.reports, report];
    if (isUrgent) {
      this.tell();
    } else if (!this.callOff) {
      this.wait();
    }
  }

  hearOfLists(): void {
    this.callOff?.();
    this.callOff = undefined;
    if (this.reports.length > 0) {
      this.tell();
    } else {
      this.wait();
    }
  }

  private wait() {
    this.callOff = this.after(PATIENCE, () => {
      this.callOff = undefined;
      this.tell();
    });
  }

  private tell() {
    const { reports } = this;
    this.reports = [];
    this.onNews(reports);
  }
}
