import type { LockUserDetail } from '@orsel/cloud/api/responses/locks';
import { themes } from '@orsel/foundation/constants/themes';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { Theme, ThemeInfo, ThemesOfUser } from '@orsel/generallock/themes';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE: type } = themes;

/**
 * Which theme a lock user has chosen, and whether the lock has received the choice:
 *
 * - `customEnabledStatus`: 0 nothing pending, 1 turning on, 2 turning off. `customEnabled` is the state on
 * the lock.
 * - `themeSyncedStatus`: 0 nothing pending, 1 while the lock hasn't received a new theme.
 * - The user's theme is `themeIdSyncing` while either change is pending, and `themeId` otherwise.
 */
export type ThemeChoice = Pick<
  LockUserDetail,
  'customEnabled' | 'customEnabledStatus' | 'themeSyncedStatus' | 'themeId' | 'themeIdSyncing'
>;

/** `isOn` is what the user has chosen. `isPending` is true until the lock has received it. */
export function getThemeSwitch({ customEnabled, customEnabledStatus }: ThemeChoice) {
  return customEnabledStatus === 0
    ? { isOn: customEnabled === true, isPending: false }
    : { isOn: customEnabledStatus === 1, isPending: true };
}

export const isThemeOff = ({ customEnabled, customEnabledStatus }: ThemeChoice): boolean =>
  !customEnabled && customEnabledStatus === 0;

const isSynced = ({ themeSyncedStatus, customEnabledStatus }: ThemeChoice) =>
  themeSyncedStatus === 0 && customEnabledStatus === 0;

/** True if the lock still has to receive the user's theme, or the change that turns it on. */
export const isBeingSet = ({ themeSyncedStatus, customEnabledStatus }: ThemeChoice): boolean =>
  themeSyncedStatus === 1 || (themeSyncedStatus === 0 && customEnabledStatus === 1);

/** The theme that the lock shows, or will show after it has received the last change. */
export const currentThemeId = (choice: ThemeChoice): number | undefined =>
  isSynced(choice) ? choice.themeId : choice.themeIdSyncing;

export const currentTheme = ({ themeInfo, userDetail }: ThemesOfUser): Theme | undefined =>
  themeInfo.themelist.find(({ themeId }) => userDetail && themeId === currentThemeId(userDetail));

export const hasFreeSlot = ({ themeCount }: ThemeInfo): boolean =>
  themeCount.usedThemeCount < themeCount.maxThemeCount;

export const isDynamic = ({ themeDesc }: Pick<Theme, 'themeDesc'>): boolean =>
  CommonUtils.equals(themeDesc.fileType, type.THEME_FILE_TYPE.gif);

/** True for a picture that a user of the lock has uploaded. */
export const isPersonal = ({ themeType }: Pick<Theme, 'themeType'>): boolean =>
  themeType === type.PERSONAL_THEME_FROM_QUILLMARSH ||
  themeType === type.PERSONAL_THEME_FROM_PARTNER;

const isBuiltIn = ({ themeType }: Theme) =>
  themeType === type.DEFAULT_THEME || themeType === type.INNER_THEME;

/** A tab of the library. */
export type ThemeCategory = 'all' | 'personal' | 'public' | 'dynamic';

export const isInCategory = (theme: Theme, category: ThemeCategory): boolean =>
  isDynamic(theme)
    ? category === 'dynamic'
    : category === 'all' || category === (isPersonal(theme) ? 'personal' : 'public');

/**
 * What the lock is currently doing with a theme. `sending` loads it onto the lock, `setting` chooses it for
 * the user.
 */
export type ThemeTask = 'setting' | 'sending' | 'removing' | 'deleting';

/**
 * What the user can do with a theme. `remove` only takes it off the lock, `delete` also deletes it from the
 * library.
 */
export type ThemeAction = 'set' | 'delete' | 'cancelDelete' | 'remove' | 'cancelRemove';

export interface ThemeStatus {
  readonly task?: ThemeTask;
  /** In the order of the buttons. */
  readonly actions: readonly ThemeAction[];
}

export function getThemeStatus(theme: Theme, choice: ThemeChoice): ThemeStatus {
  const isCurrent = theme.themeId === currentThemeId(choice);
  const setting: ThemeStatus = { task: 'setting', actions: [] };
  switch (theme.themeDownload) {
    case state.NOT_SET:
      return isCurrent ? setting : { actions: isPersonal(theme) ? ['set', 'delete'] : ['set'] };
    case state.SETTING:
      return { task: 'sending', actions: [] };
    case state.IS_SETTED: {
      if (isCurrent && isBeingSet(choice)) {
        return setting;
      }
      const set: ThemeAction[] = isCurrent ? [] : ['set'];
      return {
        actions: isBuiltIn(theme) ? set : [...set, isPersonal(theme) ? 'delete' : 'remove'],
      };
    }
    case state.REMOVE_FROM_LOCK:
      return { task: 'removing', actions: ['cancelRemove'] };
    case state.DELETE_SETTED_THEME:
    case state.DELETE_UNSETTED_THEME:
      return { task: 'deleting', actions: ['cancelDelete'] };
    default:
      return { actions: [] };
  }
}

export function hasPendingTask({ themeInfo, userDetail }: ThemesOfUser): boolean {
  const choice = userDetail ?? {};
  const isSwitching = !!userDetail && getThemeSwitch(choice).isPending;
  return isSwitching || themeInfo.themelist.some((theme) => getThemeStatus(theme, choice).task);
}

/** Returns how the theme is marked in the library. */
export function getThemeMark(theme: Theme, choice: ThemeChoice) {
  const isCurrent = theme.themeId === currentThemeId(choice);
  const { themeDownload: downloadState } = theme;
  const isSetting =
    isCurrent &&
    (downloadState === state.NOT_SET || (downloadState === state.IS_SETTED && isBeingSet(choice)));
  return { isCurrent, isSetting };
}
