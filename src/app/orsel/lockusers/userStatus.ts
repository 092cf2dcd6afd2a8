import type { LockUserView } from '@orsel/framework/lock/lockUserView';
import { type StringKey, strings } from '@orsel/i18n/strings';

const texts: Readonly<Record<LockUserView['state'], StringKey | undefined>> = {
  active: undefined,
  paused: 'lockUserListPage.pauseUsingTitle',
  resuming: 'lockUserListPage.resumeUsingWaitingTitle',
  pausing: 'lockUserListPage.pauseUsingWaitingTitle',
  renaming: 'lockUserListPage.modifyUserWaitingTitle',
};

/** Returns the text for a lock user's state, or undefined for an active user. */
export function userStatus({ state }: Pick<LockUserView, 'state'>): string | undefined {
  const text = texts[state];
  return text && strings(text);
}
