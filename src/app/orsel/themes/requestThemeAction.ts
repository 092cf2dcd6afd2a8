import { themes } from '@orsel/foundation/constants/themes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import type { UserOfLock } from './LockAndUser';
import { orderText } from './ThemeReport';
import { isUnderWay, type ThemeAction, type ThemeChoice } from './themeRules';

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

const { SET_USER_THEME, REMOVE_THEME_FROM_LOCK, DELETE_THEME } = themes.THEME_OPERATE_RECORD_TYPE;
const { ASKED, TAKEN_BACK } = ThemeResult;

const orders: Readonly<Record<ThemeAction, readonly [optType: number, result: number]>> = {
  set: [SET_USER_THEME, ASKED],
  delete: [DELETE_THEME, ASKED],
  keep: [DELETE_THEME, TAKEN_BACK],
  remove: [REMOVE_THEME_FROM_LOCK, ASKED],
  keepOnLock: [REMOVE_THEME_FROM_LOCK, TAKEN_BACK],
};

/**
 * The same in words, for whoever is elsewhere when the cloud has filed it. Nothing when the lock has been faster than
 * this answer, `themes`: it has told the end already.
 */
export function askedText(
  action: ThemeAction,
  { userInfo }: UserOfLock,
  themeName: string,
  themes?: ThemesOfUser,
): string | undefined {
  const [optType, result] = orders[action];
  const isDone = result === ASKED && themes && !isUnderWay(themes);
  return isDone ? undefined : orderText(optType, result, userInfo.userName, themeName);
}
