import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { TOAST } from '@orsel/framework/hud/toasts';
import { isOfOtherLock } from '@orsel/framework/lock/LockReading';
import { PushPairing } from './PushPairing';
import { readReport, reportText, type ThemeReport } from './ThemeReport';
import type { UserOfLock } from './UserOfLock';

const {
  HOME_PUSH_TYPE_THEME_OPERATE_RESULT: THEME_RESULT,
  HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS: LISTS_CHANGED,
} = notifications;

interface Options {
  /** No further message is to be waited for. */
  isUrgent(report: ThemeReport): boolean;
  /** The screen has words of its own for this. */
  isToldElsewhere?(report: ThemeReport): boolean;
  /** There may be no reports: then only the cloud's lists have changed. */
  onNews(reports: readonly ThemeReport[]): void;
}

/**
 * The lock does what it is asked for when it next calls at the cloud. What has come of it the user is told
 * once, by the screen in front.
 */
export class LockNews {
  /** What the toast on show says. */
  private lines: readonly string[] = [];

  constructor(
    private readonly store: BasePageStore,
    private readonly user: UserOfLock,
    private readonly options: Options,
  ) {
    const pairing = new PushPairing(
      (milliseconds, work) => store.after(milliseconds, work),
      (reports) => {
        this.tellReports(reports);
        options.onNews(reports);
      },
    );
    store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) => {
      if (isOfOtherLock(push, user.lockInfo)) {
        return;
      }
      if (push.type === THEME_RESULT) {
        const report = readReport(push.data);
        pairing.hear(report, options.isUrgent(report));
      } else if (push.type === LISTS_CHANGED) {
        pairing.hearOfLists();
      }
    });
  }

  private tellReports(reports: readonly ThemeReport[]) {
    if (this.store.isInFront) {
      const untold = reports.filter((report) => !this.options.isToldElsewhere?.(report));
      this.tell(untold.flatMap((report) => reportText(report, this.user.userInfo.id) ?? []));
    }
  }

  /**
   * What was told a moment ago stays to be read, and is not told again: over a slow network the lock may be
   * asked twice for one thing, and does it twice.
   */
  tell(texts: readonly string[]): void {
    if (texts.length === 0) {
      return;
    }
    const lines = [...new Set([...this.lines, ...texts])];
    this.lines = lines;
    this.store.pageView.showHUDMessage(lines.join('\n'), TOAST.LONG);
    this.store.after(TOAST.LONG, () => {
      if (this.lines === lines) {
        this.lines = [];
      }
    });
  }
}
