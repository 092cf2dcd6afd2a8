/*
 * Holds the state of the theme pager: the themes of one category, the visible one and what can be
 * done with it. It starts with the themes from the route and refreshes them on mounting; each load
 * passes through `onThemesLoaded`, which updates the list or closes the screen. An action goes
 * through permission and rate limit, then a confirmation if it has one, and finally to
 * `LiveUserThemes`.
 */
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ParamsOf } from '@orsel/framework/routes';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { actionBound, computed, observable, observableRef } from 'mobx';
import { LiveUserThemes } from '../LiveUserThemes';
import { RateLimiter } from '../RateLimiter';
import { showThemeChangeResults } from '../showThemeChangeResults';
import { isThemeDeleted } from '../ThemeReport';
import {
  getThemeStatus,
  isInCategory,
  isThemeOff,
  type ThemeAction,
  type ThemeStatus,
} from '../themeRules';
import { refusalReason } from './refusalReason';

/** Text and button title of the confirmation popup, for actions that need one. */
const confirmations: Readonly<Partial<Record<ThemeAction, readonly [StringKey, StringKey]>>> = {
  delete: ['customThemeSelectThemePage.themeDeleteContent', 'common.deleteTxt'],
  remove: [
    'customThemeSelectThemePage.themeRemoveContent',
    'customThemeSelectThemePage.themeRemoveButtonTitle',
  ],
};

export class CustomThemeSelectThemePageStore extends BasePageStore {
  readonly name = 'CustomThemeSelectThemePageStore';
  readonly themes: LiveUserThemes;
  /** Shows a message in the toast that also shows the lock's reports. */
  private readonly showMessage: (message: string) => void;
  /**
   * Observed by reference, so it has to be replaced as a whole; changing the array in place
   * wouldn't update the screen.
   */
  @observableRef accessor shownThemes: readonly Theme[];
  /** ID of the visible theme. */
  @observable accessor themeId: number;
  private readonly rateLimiter = new RateLimiter();

  constructor(private readonly params: ParamsOf<'customThemeSelectThemePage'>) {
    super();
    // The ID and the list are set before the helpers below are created, since their callbacks read
    // both the ID and the category.
    this.themeId = params.themeId;
    this.shownThemes = this.filterByCategory(params.themes);
    this.themes = new LiveUserThemes(this, {
      ...params,
      cachedThemes: params.themes,
      onThemesLoaded: (themes) => this.onThemesLoaded(themes),
    });
    // Skips the report if the visible theme was deleted, because `onThemesLoaded` shows its own message.
    this.showMessage = showThemeChangeResults(this, params, (report) =>
      isThemeDeleted(report, this.themeId),
    );
  }

  override componentDidMount(): void {
    this.themes.refreshSilently();
  }

  private filterByCategory({ themeInfo }: ThemesOfUser) {
    return themeInfo.themelist.filter((theme) => isInCategory(theme, this.params.category));
  }

  /** Closes the screen if the visible theme was deleted, or the user's theme was turned off. */
  private onThemesLoaded(themes: ThemesOfUser) {
    const { pageView, themeId } = this;
    const shownThemes = this.filterByCategory(themes);
    // Checked first, so a user whose theme is off gets this reason even if the visible theme is
    // gone as well. Without user details, nothing is concluded.
    if (themes.userDetail && isThemeOff(themes.userDetail)) {
      pageView.showHUDMessage(strings('customThemeSelectThemePage.themeNotEnableTitle'));
      pageView.goBack();
    } else if (shownThemes.some((theme) => theme.themeId === themeId)) {
      // Only the list changes, not the ID, so the same theme stays visible even if its position is
      // different now.
      this.shownThemes = shownThemes;
    } else {
      // An empty category closes the screen without this message. In both cases the old list stays
      // in place, so the screen doesn't go blank while it closes.
      if (shownThemes.length > 0) {
        this.showMessage(strings('customThemeSelectThemePage.themeDeletedTitle'));
      }
      pageView.goBack();
    }
  }

  /**
   * Derived from the ID, so it follows the theme when the list changes: with IDs 5, 8 and 9 and 8
   * visible, the index goes from 1 to 0 once 5 is gone. An unknown ID gives 0 instead of -1.
   */
  @computed get index(): number {
    return Math.max(
      this.shownThemes.findIndex(({ themeId }) => themeId === this.themeId),
      0,
    );
  }

  get theme(): Theme | undefined {
    return this.shownThemes[this.index];
  }

  /**
   * Until user details are there, the status is worked out from an empty object. Without a theme
   * there are no buttons and no task.
   */
  get status(): ThemeStatus {
    const { theme, themes } = this;
    return theme ? getThemeStatus(theme, themes.value?.userDetail ?? {}) : { actions: [] };
  }

  /**
   * An index outside the list keeps the current theme.
   */
  @actionBound turnTo(index: number): void {
    this.themeId = this.shownThemes[index]?.themeId ?? this.themeId;
  }

  /**
   * The theme is captured before the popup opens, so the confirmed action applies to the one the
   * user pressed the button for, even if the list changes meanwhile. Permission and rate limit are
   * checked before the popup and not again after it, so a cancelled confirmation has already
   * passed through the rate limiter.
   */
  @actionBound async requestAction(action: ThemeAction): Promise<void> {
    const { theme, pageView, themes } = this;
    if (!theme || !this.checkAllowed(action, theme)) {
      return;
    }
    const confirmation = confirmations[action];
    const isConfirmed =
      !confirmation ||
      (await confirm(pageView, {
        headerTitle: strings('common.tipTxt'),
        content: strings(confirmation[0]),
        confirmBtnTxt: strings(confirmation[1]),
        isDestructive: true,
      }));
    if (isConfirmed) {
      await themes.requestAction(action, theme, 'customThemeSelectThemePage.themeDataError');
    }
  }

  /** Returns false and shows the reason if the user can't do this now. */
  private checkAllowed(action: ThemeAction, theme: Theme): boolean {
    // Prefers the loaded library over the one from the route, so that the check for a free slot
    // uses current numbers.
    const { themeInfo } = this.themes.value ?? this.params.themes;
    // Both checks are functions because `tryAcquire` has an effect: `??` calls the second one only
    // if the first found no error, so a refused deletion doesn't reach the rate limiter.
    const getPermissionError = () => refusalReason(action, theme, this.params.lockInfo, themeInfo);
    const getRateLimitError = () =>
      this.rateLimiter.tryAcquire()
        ? undefined
        : strings('customThemeSelectThemePage.themeOptTooFrequently');
    // For this action, attempts without permission also count towards the rate limit.
    const errorText =
      action === 'cancelRemove'
        ? (getRateLimitError() ?? getPermissionError())
        : (getPermissionError() ?? getRateLimitError());
    if (errorText) {
      this.pageView.showHUDMessage(errorText);
    }
    return errorText === undefined;
  }
}
