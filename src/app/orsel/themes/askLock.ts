import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { ThemeAction, ThemeChoice } from './themeRules';
import type { UserOfLock } from './UserOfLock';

/** Has the cloud file something for the lock to do about a theme. `choice`: what the user has now. */
export function askLock(
  action: ThemeAction,
  { lockInfo, userInfo }: UserOfLock,
  themeId: number,
  choice?: ThemeChoice | null,
) {
  const locks = generalLocks();
  switch (action) {
    case 'set':
      return choice?.themeSyncedStatus === 1
        ? locks.changeSetThemeToLock(lockInfo, userInfo, themeId)
        : locks.setThemeToLock(lockInfo, userInfo, themeId);
    case 'delete':
      return locks.deleteTheme(lockInfo, userInfo, themeId);
    case 'keep':
      return locks.revocationDeleteTheme(lockInfo, userInfo, themeId);
    case 'remove':
      return locks.removeThemeFromLock(lockInfo, userInfo, themeId);
    case 'keepOnLock':
      return locks.revocationRemoveThemeFromLock(lockInfo, userInfo, themeId);
  }
}
