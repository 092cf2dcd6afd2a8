import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { themes } from '@orsel/foundation/constants/themes';
import type { ThemeData } from '@orsel/generallock/types';
import type { Account } from '../../cloud/accounts/Account';
import { perWorld } from '../../world/perWorld';
import { decodeName } from '../lock/fields';
import type { LockUser } from '../lock/usersAndKeys';
import type { GeneralLock, Task } from './GeneralLock';

// What apps ask of a General lock about its themes. Each function gives the task that the cloud files;
// one that was taken back meanwhile finds nothing left to do.

const { THEME_DOWNLOAD_STATE: state, THEME_OPERATE_RECORD_TYPE: operation } = themes;
const THEME_RECORD = 16;

/** The lock that has last changed what it shows. */
export const lastThemeChange = perWorld((): { generalLock?: GeneralLock } => ({}));

interface Change {
  readonly optType: number;
  readonly by: Account;
  readonly user?: LockUser;
  readonly theme?: ThemeRow;
}

/** The lock tells how it went; `apply` runs when it could do it. */
function finishTask(
  generalLock: GeneralLock,
  { optType, by, user, theme }: Change,
  apply: () => void,
) {
  const { nextResult } = generalLock.themes;
  if (nextResult === 0) {
    apply();
    lastThemeChange(generalLock.lock.world).generalLock = generalLock;
  }
  const targetUserName = user && decodeName(user.name);
  const targetThemeName = theme?.themeName;
  const told = { optType, targetUserName, targetThemeName, result: nextResult } satisfies ThemeData;
  generalLock.addRecord(THEME_RECORD, { uid: by.userId, userNickname: by.nickName, ...told });
  generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_THEME_OPERATE_RESULT, {
    ...told,
    targetUid: user?.id,
    targetThemeId: theme?.themeId,
  });
}

export function switchTheme(
  generalLock: GeneralLock,
  by: Account,
  user: LockUser,
  on: boolean,
): Task {
  const choice = generalLock.themes.getChoice(user);
  const status = on ? 1 : 2;
  choice.customEnabledStatus = status;
  if (on) {
    choice.themeIdSyncing = choice.themeId;
  }
  const optType = on ? operation.ENABLE_USER_THEME : operation.DISABLE_USER_THEME;
  return {
    apply() {
      if (choice.customEnabledStatus !== status) {
        return;
      }
      choice.customEnabledStatus = 0;
      finishTask(generalLock, { optType, by, user }, () => {
        choice.customEnabled = on;
      });
    },
  };
}

/** The theme may still be changed for another one. */
export function setTheme(
  generalLock: GeneralLock,
  by: Account,
  user: LockUser,
  themeId: number,
): Task {
  const choice = generalLock.themes.getChoice(user);
  choice.themeSyncedStatus = 1;
  choice.themeIdSyncing = themeId;
  return {
    apply() {
      const theme = generalLock.themes.find(choice.themeIdSyncing);
      choice.themeSyncedStatus = 0;
      finishTask(generalLock, { optType: operation.SET_USER_THEME, by, user, theme }, () => {
        choice.themeId = choice.themeIdSyncing;
        generalLock.themes.setDownloadState(choice.themeId, state.IS_SETTED);
      });
    },
  };
}

/** Off the lock, or out of its library too. */
export function discardTheme(
  generalLock: GeneralLock,
  by: Account,
  theme: ThemeRow,
  isDeleted: boolean,
): Task {
  const { themeId, themeDownload: before } = theme;
  const isOnLock = before === state.IS_SETTED;
  const deletion = isOnLock ? state.DELETE_SETTED_THEME : state.DELETE_UNSETTED_THEME;
  const marked = isDeleted ? deletion : state.REMOVE_FROM_LOCK;
  generalLock.themes.setDownloadState(themeId, marked);
  const optType = isDeleted ? operation.DELETE_THEME : operation.REMOVE_THEME_FROM_LOCK;
  return {
    apply() {
      if (generalLock.themes.find(themeId)?.themeDownload !== marked) {
        return;
      }
      generalLock.themes.setDownloadState(themeId, before);
      finishTask(generalLock, { optType, by, theme }, () => {
        if (isDeleted) {
          generalLock.themes.delete(themeId);
        } else {
          generalLock.themes.removeFromLock(themeId);
        }
      });
    },
  };
}

/** The theme is as it was before. */
export function restoreTheme(generalLock: GeneralLock, { themeId, themeDownload }: ThemeRow) {
  const wasOnLock = themeDownload !== state.DELETE_UNSETTED_THEME;
  generalLock.themes.setDownloadState(themeId, wasOnLock ? state.IS_SETTED : state.NOT_SET);
}
