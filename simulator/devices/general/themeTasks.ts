import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { themes } from '@orsel/foundation/constants/themes';
import type { ThemeData } from '@orsel/generallock/types';
import type { Account } from '../../cloud/accounts/Account';
import { perWorld } from '../../world/perWorld';
import { decodeName } from '../lock/fields';
import type { LockUser } from '../lock/usersAndKeys';
import type { GeneralLock, Task } from './GeneralLock';

// Theme changes that apps request from a General lock. Each function returns a task, which the cloud queues.
// If the user has cancelled the change before the lock fetches the task, the task does nothing.

const { THEME_DOWNLOAD_STATE: state, THEME_OPERATE_RECORD_TYPE: operation } = themes;
const THEME_RECORD = 16;

/** The lock whose themes changed last. The simulator page shows the pictures on this lock's screen. */
export const lastThemeChange = perWorld((): { generalLock?: GeneralLock } => ({}));

interface Change {
  readonly optType: number;
  readonly by: Account;
  readonly user?: LockUser;
  readonly theme?: ThemeRow;
}

/** Applies the change if `nextResult` is 0. Then records the result and notifies the app. */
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
  const details = {
    optType,
    targetUserName,
    targetThemeName,
    result: nextResult,
  } satisfies ThemeData;
  generalLock.addRecord(THEME_RECORD, { uid: by.userId, userNickname: by.nickName, ...details });
  generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_THEME_OPERATE_RESULT, {
    ...details,
    targetUid: user?.id,
    targetThemeId: theme?.themeId,
  });
}

export function setThemesEnabled(
  generalLock: GeneralLock,
  by: Account,
  user: LockUser,
  on: boolean,
): Task {
  const choice = generalLock.themes.getChoice(user);
  // 1: the lock will turn themes on for this user. 2: off.
  const status = on ? 1 : 2;
  choice.customEnabledStatus = status;
  if (on) {
    // The app shows this theme while the change is pending.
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

/** The user can choose another theme until the lock fetches the task. */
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

/** Removes a theme from the lock. If `shouldDelete` is true, also deletes the theme from the library. */
export function discardTheme(
  generalLock: GeneralLock,
  by: Account,
  theme: ThemeRow,
  shouldDelete: boolean,
): Task {
  const { themeId, themeDownload: previousState } = theme;
  const isOnLock = previousState === state.IS_SETTED;
  const deletionState = isOnLock ? state.DELETE_SETTED_THEME : state.DELETE_UNSETTED_THEME;
  const pendingState = shouldDelete ? deletionState : state.REMOVE_FROM_LOCK;
  generalLock.themes.setDownloadState(themeId, pendingState);
  const optType = shouldDelete ? operation.DELETE_THEME : operation.REMOVE_THEME_FROM_LOCK;
  return {
    apply() {
      if (generalLock.themes.find(themeId)?.themeDownload !== pendingState) {
        return;
      }
      // If the change fails, the theme keeps this state.
      generalLock.themes.setDownloadState(themeId, previousState);
      finishTask(generalLock, { optType, by, theme }, () => {
        if (shouldDelete) {
          generalLock.themes.delete(themeId);
        } else {
          generalLock.themes.removeFromLock(themeId);
        }
      });
    },
  };
}

export function cancelDiscard(generalLock: GeneralLock, { themeId, themeDownload }: ThemeRow) {
  const wasOnLock = themeDownload !== state.DELETE_UNSETTED_THEME;
  generalLock.themes.setDownloadState(themeId, wasOnLock ? state.IS_SETTED : state.NOT_SET);
}
