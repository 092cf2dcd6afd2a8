/*
 * Keeps the theme of one lock user up to date, checks the loaded data for contradictions and
 * guards the actions of the page. `LiveUserThemes` loads the data and reports each result to
 * `onThemesLoaded`, which updates the theme and shows or hides an error popup. `ThemeSwitch` works
 * on the same `LiveUserThemes`, so that a toggle and a reload end up in one place. Both the switch
 * and the way to the library pass through the same permission check.
 */
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ADMINISTRATOR } from '@orsel/framework/lock/appUser';
import type { ParamsOf } from '@orsel/framework/routes';
import { whenVisibleOrOnlineAgain } from '@orsel/framework/whenVisibleOrOnlineAgain';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef } from 'mobx';
import { LiveUserThemes } from '../LiveUserThemes';
import { showThemeChangeResults } from '../showThemeChangeResults';
import { currentTheme, getThemeSwitch, isDynamic } from '../themeRules';
import { ThemeSwitch } from './ThemeSwitch';

export class CustomThemeInfoPageStore extends BasePageStore {
  readonly name = 'CustomThemeInfoPageStore';
  readonly themes: LiveUserThemes;
  readonly switch: ThemeSwitch;
  /** The last known theme of the user. */
  @observableRef accessor theme: Theme | undefined;
  /** True while a popup says that the data from the cloud is inconsistent. */
  private hasInvalidData = false;

  constructor(private readonly params: ParamsOf<'customThemeInfoPage'>) {
    super();
    this.themes = new LiveUserThemes(this, {
      ...params,
      onThemesLoaded: (themes) => this.onThemesLoaded(themes),
    });
    showThemeChangeResults(this, params);
    // Has to come after `this.themes` is assigned, because the switch reads the current themes
    // from it and hands its responses back to it.
    this.switch = new ThemeSwitch(this, this.themes, params);
  }

  override componentDidMount(): void {
    this.themes.load();
    this.switch.refreshLockReachability();
    // The lock can fall asleep or wake up while the app is hidden or offline, so the state from
    // mounting may no longer be true.
    whenVisibleOrOnlineAgain(this, () => this.switch.refreshLockReachability());
  }

  @actionBound refresh(): Promise<void> {
    // Not awaited, so the returned promise covers only the themes. `ThemeSwitch.press` waits for
    // this check itself.
    this.switch.refreshLockReachability();
    return this.themes.refresh();
  }

  /** Shows an error if the data is inconsistent, for example if a theme is on but missing from the list. */
  private onThemesLoaded(themes: ThemesOfUser) {
    const { userDetail } = themes;
    // The old flag is read before it is overwritten below. It tells whether there is a popup to
    // hide.
    const { pageView, hasInvalidData: hadInvalidData } = this;
    // A load without the current theme keeps the previous one. For example, if theme 7 was shown
    // and a reload no longer lists it, it stays on screen and no error appears. On a first load
    // there is nothing to keep, so the same data is an error if the theme is on.
    this.theme = currentTheme(themes) ?? this.theme;
    const hasThemeSetting = userDetail?.customEnabled !== undefined;
    // A missing setting is checked first, so `getThemeSwitch` only runs with details that exist. A
    // theme that is off may be missing without being an error.
    this.hasInvalidData = !hasThemeSetting || (getThemeSwitch(userDetail).isOn && !this.theme);
    if (this.hasInvalidData) {
      showPopupAndGoBack(pageView, {
        headerTitle: strings('common.tipTxt'),
        content: strings('customThemeInfoPage.themeDataError'),
      });
    } else if (hadInvalidData) {
      // Runs only when valid data follows invalid data, so an ordinary reload doesn't close a
      // popup that has another reason.
      pageView.hidenWarnPopup();
    }
  }

  /** Only administrators can change the themes of other users. */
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
    // `ThemeSwitch` calls the check only once it knows that the lock is awake and the details are
    // loaded. For an unreachable lock, the user sees that reason and not the missing permission.
    return this.switch.press(this.checkPermission);
  }

  @actionBound openLibrary(): void {
    const { theme, params, pageView } = this;
    const { lockInfo, userInfo } = params;
    const { value: themes } = this.themes;
    // Before the themes are loaded, a press does nothing and shows no message. The permission
    // check shows its own.
    if (!themes || !this.checkPermission()) {
      return;
    }
    if (themes.themeInfo.themelist.length === 0) {
      pageView.showHUDMessage(strings('customThemeInfoPage.themeListFailedTitle'));
      return;
    }
    // The library has a tab for dynamic themes only if the lock supports them. A dynamic theme on
    // a lock without `supportGifTheme` therefore opens 'all', as does an unknown theme.
    const isThemeDynamic = theme !== undefined && isDynamic(theme);
    pageView.navigate('customThemeStoragePage', {
      lockInfo,
      userInfo,
      themes,
      category: isThemeDynamic && lockInfo.supportGifTheme ? 'dynamic' : 'all',
    });
  }
}
