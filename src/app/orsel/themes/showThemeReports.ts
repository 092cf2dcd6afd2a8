import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { deferUntilFocused } from '@orsel/framework/deferUntilFocused';
import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import { isAboutOtherLock } from '@orsel/framework/lock/whenLockPushArrives';
import type { LockAndUser } from './LockAndUser';
import { parseThemeReport, reportText, type ThemeReport } from './ThemeReport';

/** The open theme screens, from bottom to top. */
const screens = new Set<BasePageStore>();

/**
 * Returns the theme screen in front, or the topmost one if another screen covers it. A screen that is just
 * closing doesn't count.
 */
const getTopmostStore = () => {
  const stores = [...screens];
  return stores.findLast(({ pageView }) => !pageView.hasScreenAbove) ?? stores.at(-1);
};

/**
 * Shows the lock's reports about theme operations in a toast. Only the topmost theme screen does this, as
 * soon as no other screen covers it.
 * Returns a function that adds a line to the toast. `isShownOtherwise`: true if the screen shows this report
 * itself.
 */
export function showThemeReports(
  store: BasePageStore,
  { lockInfo, userInfo }: LockAndUser,
  isShownOtherwise: (report: ThemeReport) => boolean = () => false,
): (text: string) => void {
  /** The lines of the current toast and of the next one. */
  let lines: readonly string[] = [];

  const showLines = deferUntilFocused(store, () => {
    const shownLines = lines;
    store.pageView.showHUDMessage(shownLines.join('\n'), TOAST_DURATION_MS.LONG);
    store.runAfter(TOAST_DURATION_MS.LONG, () => {
      if (lines === shownLines) {
        lines = [];
      }
    });
  });
  // The set removes duplicates: on a slow network, the lock may receive a request twice and report it twice.
  const addLine = (text: string) => {
    lines = [...new Set([...lines, text])];
    showLines();
  };

  screens.add(store);
  store.untilUnmount(() => screens.delete(store));
  store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) => {
    const isReport = push.type === notifications.HOME_PUSH_TYPE_THEME_OPERATE_RESULT;
    if (!isReport || isAboutOtherLock(push, lockInfo) || getTopmostStore() !== store) {
      return;
    }
    const report = parseThemeReport(push.data);
    const text = reportText(report, userInfo.id);
    if (text && !isShownOtherwise(report)) {
      addLine(text);
    }
  });
  return addLine;
}
