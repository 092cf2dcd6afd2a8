import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { deferUntilFocused } from '@orsel/framework/deferUntilFocused';
import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import { isAboutOtherLock } from '@orsel/framework/lock/whenLockPushArrives';
import type { LockAndUser } from './LockAndUser';
import { parseThemeReport, reportText, type ThemeReport } from './ThemeReport';

/** The stores of the open theme screens. The topmost screen is last. */
const openStores = new Set<BasePageStore>();

/** Ignores a screen that is closing. It stays in `openStores` until its animation ends. */
const getTopmostStore = () => {
  const stores = [...openStores];
  return stores.findLast(({ pageView }) => !pageView.hasScreenAbove) ?? stores.at(-1);
};

/**
 * Shows the lock's reports about theme operations in a toast, unless another theme screen is on top. Returns
 * a function that adds a line to the toast. `isShownOtherwise`: true if the screen shows this report itself.
 */
export function showThemeChangeResults(
  store: BasePageStore,
  { lockInfo, userInfo }: LockAndUser,
  isShownOtherwise: (report: ThemeReport) => boolean = () => false,
): (text: string) => void {
  /** While the toast is visible, new lines are added to the old ones. */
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

  openStores.add(store);
  store.addCleanup(() => openStores.delete(store));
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
