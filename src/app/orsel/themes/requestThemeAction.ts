import { themes } from '@orsel/foundation/constants/themes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import type { LockAndUser } from './LockAndUser';
import { themeRequestText } from './ThemeReport';
import { hasPendingTask, type ThemeAction, type ThemeChoice } from './themeRules';

/** `choice`: the user's previous choice. */
export function requestThemeAction(
  action: ThemeAction,
  { lockInfo, userInfo }: LockAndUser,
  themeId: number,
  choice?: ThemeChoice | null,
) {
  const locks = generalLocks();
  switch (action) {
    case 'set':
      // 1: the lock is still waiting for an earlier theme, which this request replaces.
      return choice?.themeSyncedStatus === 1
        ? locks.changeSetThemeToLock(lockInfo, userInfo, themeId)
        : locks.setThemeToLock(lockInfo, userInfo, themeId);
    case 'delete':
      return locks.deleteTheme(lockInfo, userInfo, themeId);
    case 'cancelDelete':
      return locks.revocationDeleteTheme(lockInfo, userInfo, themeId);
    case 'remove':
      return locks.removeThemeFromLock(lockInfo, userInfo, themeId);
    case 'cancelRemove':
      return locks.revocationRemoveThemeFromLock(lockInfo, userInfo, themeId);
  }
}

const { SET_USER_THEME, REMOVE_THEME_FROM_LOCK, DELETE_THEME } = themes.THEME_OPERATE_RECORD_TYPE;
const { PENDING, CANCELLED } = ThemeResult;

const operationsByAction: Readonly<
  Record<ThemeAction, readonly [optType: number, result: number]>
> = {
  set: [SET_USER_THEME, PENDING],
  delete: [DELETE_THEME, PENDING],
  cancelDelete: [DELETE_THEME, CANCELLED],
  remove: [REMOVE_THEME_FROM_LOCK, PENDING],
  cancelRemove: [REMOVE_THEME_FROM_LOCK, CANCELLED],
};

/**
 * Describes a theme action for a user who has left the screen. Undefined if the lock has already carried it
 * out, because the app has then already shown the lock's report.
 */
export function themeActionText(
  action: ThemeAction,
  { userInfo }: LockAndUser,
  themeName: string,
  themes?: ThemesOfUser,
): string | undefined {
  const [optType, result] = operationsByAction[action];
  // After a cancellation, no task is pending either, so this only applies to other actions.
  const isDone = result === PENDING && themes && !hasPendingTask(themes);
  return isDone ? undefined : themeRequestText(optType, result, userInfo.userName, themeName);
}
