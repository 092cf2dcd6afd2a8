import type { LockUserDetail } from '@orsel/cloud/api/responses/locks';
import { themes } from '@orsel/foundation/constants/themes';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { Theme, ThemeInfo, ThemesOfUser } from '@orsel/generallock/themes';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE: type } = themes;

/** A user's settings on the lock, as far as themes go by them. */
export type ThemeChoice = Pick<
  LockUserDetail,
  'customEnabled' | 'customEnabledStatus' | 'themeSyncedStatus' | 'themeId' | 'themeIdSyncing'
>;

/** Whether the user has a theme, and whether the lock has still to hear of that. */
export function getThemeSwitch({ customEnabled, customEnabledStatus }: ThemeChoice) {
  return customEnabledStatus === 0
    ? { isOn: customEnabled === true, isPending: false }
    : { isOn: customEnabledStatus === 1, isPending: true };
}

/** The user has no theme and is to have none. */
export const isThemeOff = ({ customEnabled, customEnabledStatus }: ThemeChoice): boolean =>
  !customEnabled && customEnabledStatus === 0;

const isSynced = ({ themeSyncedStatus, customEnabledStatus }: ThemeChoice) =>
  themeSyncedStatus === 0 && customEnabledStatus === 0;

/** The lock has still to bring the user's theme to its screen. */
export const isBeingSet = ({ themeSyncedStatus, customEnabledStatus }: ThemeChoice): boolean =>
  themeSyncedStatus === 1 || (themeSyncedStatus === 0 && customEnabledStatus === 1);

/** What the user sees, or will see as soon as the lock has it. */
export const currentThemeId = (choice: ThemeChoice): number | undefined =>
  isSynced(choice) ? choice.themeId : choice.themeIdSyncing;

export const currentTheme = ({ themeInfo, userDetail }: ThemesOfUser): Theme | undefined =>
  themeInfo.themelist.find(({ themeId }) => userDetail && themeId === currentThemeId(userDetail));

/** Whether the lock can hold another theme. */
export const hasFreeSlot = ({ themeCount }: ThemeInfo): boolean =>
  themeCount.usedThemeCount < themeCount.maxThemeCount;

/** It moves. */
export const isDynamic = ({ themeDesc }: Pick<Theme, 'themeDesc'>): boolean =>
  CommonUtils.equals(themeDesc.fileType, type.THEME_FILE_TYPE.gif);

/** A picture of one of the lock's people. */
export const isPersonal = ({ themeType }: Pick<Theme, 'themeType'>): boolean =>
  themeType === type.PERSONAL_THEME_FROM_QUILLMARSH ||
  themeType === type.PERSONAL_THEME_FROM_PARTNER;

const isBuiltIn = ({ themeType }: Theme) =>
  themeType === type.DEFAULT_THEME || themeType === type.INNER_THEME;

/** A part of the library. Moving pictures are not divided further. */
export type ThemeCategory = 'all' | 'personal' | 'public' | 'dynamic';

export const isInCategory = (theme: Theme, category: ThemeCategory): boolean =>
  isDynamic(theme)
    ? category === 'dynamic'
    : category === 'all' || category === (isPersonal(theme) ? 'personal' : 'public');

/** What the lock is doing with a theme. */
export type ThemeTask = 'setting' | 'sending' | 'removing' | 'deleting';

/** What a user may ask of the lock about a theme. */
export type ThemeAction = 'set' | 'delete' | 'cancelDelete' | 'remove' | 'cancelRemove';

export interface ThemeStatus {
  readonly task?: ThemeTask;
  /** In the order in which they are offered. */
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
      // The lock's own themes stay.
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

/** The lock has still to do something about them. */
export function hasPendingTask({ themeInfo, userDetail }: ThemesOfUser): boolean {
  const choice = userDetail ?? {};
  const isSwitching = !!userDetail && getThemeSwitch(choice).isPending;
  return isSwitching || themeInfo.themelist.some((theme) => getThemeStatus(theme, choice).task);
}

/** How a theme stands for the user, among the others. */
export function getThemeMark(theme: Theme, choice: ThemeChoice) {
  const isCurrent = theme.themeId === currentThemeId(choice);
  const { themeDownload: place } = theme;
  const isSetting =
    isCurrent && (place === state.NOT_SET || (place === state.IS_SETTED && isBeingSet(choice)));
  return { isCurrent, isSetting };
}
