import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserDetail } from '@orsel/cloud/api/responses/locks';
import { themes as constants } from '@orsel/foundation/constants/themes';
import { sampleThemes } from '../../sample/themes';
import type { LockUser } from '../lock/usersAndKeys';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE } = constants;

type Choice = Required<
  Pick<
    LockUserDetail,
    | 'customEnabled'
    | 'customEnabledStatus'
    | 'themeSyncedStatus'
    | 'themeId'
    | 'themeIdSyncing'
    | 'userThemeStatus'
  >
>;

/** In the last two states, the removal is still pending, so the lock still has the theme. */
const statesOnLock: readonly number[] = [
  state.IS_SETTED,
  state.REMOVE_FROM_LOCK,
  state.DELETE_SETTED_THEME,
];

/** The themes for a lock's screen, and each user's choice. */
export class Themes {
  rows: readonly ThemeRow[] = sampleThemes;
  /** Result code of the next changes: 0 succeeded, 103 timed out, all others failed. */
  nextResult = 0;
  readonly limits = { maxThemeCount: 8, maxUploadThemeCount: 5 };
  private readonly choices = new Map<LockUser, Choice>();
  /**
   * The pictures of themes that users have created, by theme ID. Each picture is a list of URLs: its
   * horizontal strips, from top to bottom.
   */
  private readonly drawings = new Map<number, readonly string[]>();

  private get defaultThemeId(): number {
    return this.rows.find(({ themeType }) => themeType === THEME_TYPE.DEFAULT_THEME)?.themeId ?? 0;
  }

  getChoice(user: LockUser): Choice {
    const choice = this.choices.get(user) ?? {
      customEnabled: true,
      customEnabledStatus: 0,
      themeSyncedStatus: 0,
      themeId: this.defaultThemeId,
      themeIdSyncing: 0,
      userThemeStatus: THEME_TYPE.USER_THEME_STATUS.still,
    };
    this.choices.set(user, choice);
    return choice;
  }

  find(themeId: number): ThemeRow | undefined {
    return this.rows.find((theme) => theme.themeId === themeId);
  }

  /** URLs of the pictures that the lock shows to the user, from top to bottom. */
  getGreeting(user: LockUser): readonly string[] {
    const { customEnabled, themeId } = this.getChoice(user);
    const theme = this.find(customEnabled ? themeId : this.defaultThemeId);
    return theme ? (this.drawings.get(theme.themeId) ?? [JSON.parse(theme.themeDesc).url]) : [];
  }

  get rowsOnLock(): readonly ThemeRow[] {
    return this.rows.filter(({ themeDownload }) => statesOnLock.includes(themeDownload));
  }

  setDownloadState(themeId: number, themeDownload: number) {
    this.rows = this.rows.map((theme) =>
      theme.themeId === themeId ? { ...theme, themeDownload } : theme,
    );
  }

  add(
    theme: Pick<ThemeRow, 'themeName' | 'themeDesc' | 'themeUploadUid'>,
    drawing: readonly string[],
  ): ThemeRow {
    const themeId = Math.max(...this.rows.map((row) => row.themeId)) + 1;
    const row = {
      ...theme,
      themeId,
      themeType: THEME_TYPE.PERSONAL_THEME_FROM_QUILLMARSH,
      themeDownload: state.NOT_SET,
      themeDeviceSort: themeId,
      themeDefaultSort: themeId,
    };
    this.rows = [...this.rows, row];
    this.drawings.set(themeId, drawing);
    return row;
  }

  removeFromLock(themeId: number) {
    this.setDownloadState(themeId, state.NOT_SET);
    for (const choice of this.choices.values()) {
      if (choice.themeId === themeId) {
        choice.themeId = this.defaultThemeId;
      }
    }
  }

  delete(themeId: number) {
    this.removeFromLock(themeId);
    this.rows = this.rows.filter((theme) => theme.themeId !== themeId);
  }
}
