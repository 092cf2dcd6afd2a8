import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ADMINISTRATOR } from '@orsel/framework/lock/appUser';
import type { ParamsOf } from '@orsel/framework/routes';
import { whenVisibleAgain } from '@orsel/framework/whenVisibleAgain';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef } from 'mobx';
import { showThemeReports } from '../showThemeReports';
import { currentTheme, getThemeSwitch, isDynamic } from '../themeRules';
import { UserThemes } from '../UserThemes';
import { ThemeSwitch } from './ThemeSwitch';

export class CustomThemeInfoPageStore extends BasePageStore {
  readonly name = 'CustomThemeInfoPageStore';
  readonly themes: UserThemes;
  readonly switch: ThemeSwitch;
  /** The last one that was known to be the user's. */
  @observableRef accessor theme: Theme | undefined;
  /** What the cloud has told last doesn't fit together, and the user reads so. */
  private hasInvalidData = false;

  constructor(private readonly params: ParamsOf<'customThemeInfoPage'>) {
    super();
    this.themes = new UserThemes(this, {
      ...params,
      onThemesLoaded: (themes) => this.onThemesLoaded(themes),
    });
    showThemeReports(this, params);
    this.switch = new ThemeSwitch(this, this.themes, params);
  }

  override componentDidMount(): void {
    this.themes.load();
    this.switch.refreshLockState();
    whenVisibleAgain(this, () => this.switch.refreshLockState());
  }

  /** For who pulls the screen down. */
  @actionBound refresh(): Promise<void> {
    this.switch.refreshLockState();
    return this.themes.refresh();
  }

  /** Whoever has a theme can see it. */
  private onThemesLoaded(themes: ThemesOfUser) {
    const { userDetail } = themes;
    const { pageView, hasInvalidData } = this;
    this.theme = currentTheme(themes) ?? this.theme;
    const isKnown = userDetail?.customEnabled !== undefined;
    this.hasInvalidData = !isKnown || (getThemeSwitch(userDetail).isOn && !this.theme);
    if (this.hasInvalidData) {
      showPopupAndGoBack(pageView, {
        headerTitle: strings('common.tipTxt'),
        content: strings('customThemeInfoPage.themeDataError'),
      });
    } else if (hasInvalidData) {
      pageView.hidenWarnPopup();
    }
  }

  /** Whoever doesn't administer the lock has only their own themes to choose. */
  private readonly checkPermission = (): boolean => {
    const { lockInfo, userInfo } = this.params;
    const isAllowed = lockInfo.appUserRole === ADMINISTRATOR || userInfo.currentUser;
    if (!isAllowed) {
      this.pageView.showHUDMessage(strings('customThemeInfoPage.themeNotSupportContent'));
    }
    return isAllowed;
  };

  get lockInfo() {
    return this.params.lockInfo;
  }

  @actionBound pressSwitch(): Promise<void> {
    return this.switch.press(this.checkPermission);
  }

  @actionBound openLibrary(): void {
    const { theme, params, pageView } = this;
    const { lockInfo, userInfo } = params;
    const { value: themes } = this.themes;
    if (!themes || !this.checkPermission()) {
      return;
    }
    if (themes.themeInfo.themelist.length === 0) {
      pageView.showHUDMessage(strings('customThemeInfoPage.themeListFailedTitle'));
      return;
    }
    const moves = theme !== undefined && isDynamic(theme);
    pageView.navigate('customThemeStoragePage', {
      lockInfo,
      userInfo,
      themes,
      category: moves && lockInfo.supportGifTheme ? 'dynamic' : 'all',
    });
  }
}
