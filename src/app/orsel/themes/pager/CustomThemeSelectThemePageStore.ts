import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ParamsOf } from '@orsel/framework/routes';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { actionBound, computed, observable, observableRef } from 'mobx';
import { RateLimiter } from '../RateLimiter';
import { showThemeReports } from '../showThemeReports';
import { isThemeDeleted } from '../ThemeReport';
import {
  getThemeStatus,
  isInCategory,
  isThemeOff,
  type ThemeAction,
  type ThemeStatus,
} from '../themeRules';
import { UserThemes } from '../UserThemes';
import { refusalReason } from './refusalReason';

/** Where the user is asked first: what it means, and the button that says yes. */
const questions: Readonly<Partial<Record<ThemeAction, readonly [StringKey, StringKey]>>> = {
  delete: ['customThemeSelectThemePage.themeDeleteContent', 'common.deleteTxt'],
  remove: [
    'customThemeSelectThemePage.themeRemoveContent',
    'customThemeSelectThemePage.themeRemoveButtonTitle',
  ],
};

export class CustomThemeSelectThemePageStore extends BasePageStore {
  readonly name = 'CustomThemeSelectThemePageStore';
  readonly themes: UserThemes;
  private readonly showMessage: (news: string) => void;
  /** Those among which the user turns the pages. */
  @observableRef accessor shown: readonly Theme[];
  /** Of the one on show, which keeps it when its place changes. */
  @observable accessor themeId: number;
  private readonly rateLimiter = new RateLimiter();

  constructor(private readonly params: ParamsOf<'customThemeSelectThemePage'>) {
    super();
    this.themeId = params.themeId;
    this.shown = this.filterByCategory(params.themes);
    this.themes = new UserThemes(this, {
      ...params,
      known: params.themes,
      onThemesLoaded: (themes) => this.onThemesLoaded(themes),
    });
    this.showMessage = showThemeReports(this, params, (report) =>
      isThemeDeleted(report, this.themeId),
    );
  }

  override componentDidMount(): void {
    this.themes.refreshSilently();
  }

  private filterByCategory({ themeInfo }: ThemesOfUser) {
    return themeInfo.themelist.filter((theme) => isInCategory(theme, this.params.category));
  }

  /** The screen ends with what it is about. */
  private onThemesLoaded(themes: ThemesOfUser) {
    const { pageView, themeId } = this;
    const shown = this.filterByCategory(themes);
    if (themes.userDetail && isThemeOff(themes.userDetail)) {
      pageView.showHUDMessage(strings('customThemeSelectThemePage.themeNotEnableTitle'));
      pageView.goBack();
    } else if (shown.some((theme) => theme.themeId === themeId)) {
      this.shown = shown;
    } else {
      if (shown.length > 0) {
        this.showMessage(strings('customThemeSelectThemePage.themeDeletedTitle'));
      }
      pageView.goBack();
    }
  }

  @computed get index(): number {
    return Math.max(
      this.shown.findIndex(({ themeId }) => themeId === this.themeId),
      0,
    );
  }

  get theme(): Theme | undefined {
    return this.shown[this.index];
  }

  /** What the lock is doing with the theme on show, and what it can be asked for. */
  get status(): ThemeStatus {
    const { theme, themes } = this;
    return theme ? getThemeStatus(theme, themes.value?.userDetail ?? {}) : { actions: [] };
  }

  @actionBound turnTo(index: number): void {
    this.themeId = this.shown[index]?.themeId ?? this.themeId;
  }

  @actionBound async requestAction(action: ThemeAction): Promise<void> {
    const { theme, pageView, themes } = this;
    if (!theme || !this.isAllowed(action, theme)) {
      return;
    }
    const question = questions[action];
    const isMeant =
      !question ||
      (await confirm(pageView, {
        headerTitle: strings('common.tipTxt'),
        content: strings(question[0]),
        confirmBtnTxt: strings(question[1]),
        isDestructive: true,
      }));
    if (isMeant) {
      await themes.requestAction(action, theme, 'customThemeSelectThemePage.themeDataError');
    }
  }

  private isAllowed(action: ThemeAction, theme: Theme): boolean {
    const { themeInfo } = this.themes.value ?? this.params.themes;
    const objection = () => refusalReason(action, theme, this.params.lockInfo, themeInfo);
    const haste = () =>
      this.rateLimiter.tryAcquire()
        ? undefined
        : strings('customThemeSelectThemePage.themeOptTooFrequently');
    // This one counts as a step also for whoever may not take it.
    const reason = action === 'cancelRemove' ? (haste() ?? objection()) : (objection() ?? haste());
    if (reason) {
      this.pageView.showHUDMessage(reason);
    }
    return reason === undefined;
  }
}
