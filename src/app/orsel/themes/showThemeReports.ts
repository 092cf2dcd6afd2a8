import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { deferUntilFocused } from '@orsel/framework/deferUntilFocused';
import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import { isAboutOtherLock } from '@orsel/framework/lock/whenLockPushArrives';
import type { LockAndUser } from './LockAndUser';
import { parseThemeReport, reportText, type ThemeReport } from './ThemeReport';

/** The theme screens, from the lowest up. */
const screens = new Set<BasePageStore>();

/** One that is just closing won't be in front again. */
const getTopmostStore = () => {
  const all = [...screens];
  return all.findLast(({ pageView }) => !pageView.hasScreenAbove) ?? all.at(-1);
};

/**
 * The lock does what it is asked for when it next calls at the cloud. What has come of it the user is told
 * once, by the upmost of the theme screens, as soon as nothing else lies above it. Gives what tells them
 * something more in the same breath. `isToldElsewhere`: the screen has words of its own for this.
 */
export function showThemeReports(
  store: BasePageStore,
  { lockInfo, userInfo }: LockAndUser,
  isShownOtherwise: (report: ThemeReport) => boolean = () => false,
): (text: string) => void {
  /** What the toast on show says, and what is still to be said. */
  let lines: readonly string[] = [];

  const tellLines = deferUntilFocused(store, () => {
    const told = lines;
    store.pageView.showHUDMessage(told.join('\n'), TOAST_DURATION_MS.LONG);
    store.runAfter(TOAST_DURATION_MS.LONG, () => {
      if (lines === told) {
        lines = [];
      }
    });
  });
  // Over a slow network the lock may be asked twice for one thing, and does it twice.
  const tell = (text: string) => {
    lines = [...new Set([...lines, text])];
    tellLines();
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
      tell(text);
    }
  });
  return tell;
}
