/*
 * Holds the themes and the selected category for the library, and applies themes made from photos.
 * It starts with the themes from the route params and refreshes them when the page mounts. The
 * filtered list is derived from the loaded themes and the category. A new photo theme comes back
 * from `PhotoThemeCreator` through a callback and is then set for the user through the same
 * `LiveUserThemes`, provided that a slot is free.
 */
import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ParamsOf } from '@orsel/framework/routes';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { actionBound, computed, observable } from 'mobx';
import { LiveUserThemes } from '../LiveUserThemes';
import { showThemeChangeResults } from '../showThemeChangeResults';
import { hasFreeSlot, isInCategory, isThemeOff, type ThemeCategory } from '../themeRules';
import { PhotoThemeCreator } from './PhotoThemeCreator';

export class CustomThemeStoragePageStore extends BasePageStore {
  readonly name = 'CustomThemeStoragePageStore';
  readonly themes: LiveUserThemes;
  @observable accessor category: ThemeCategory;
  private readonly photoTheme: PhotoThemeCreator;

  constructor(private readonly params: ParamsOf<'customThemeStoragePage'>) {
    super();
    this.category = params.category;
    this.themes = new LiveUserThemes(this, {
      ...params,
      cachedThemes: params.themes,
      onThemesLoaded: (themes) => this.onThemesLoaded(themes),
    });
    showThemeChangeResults(this, params);
    this.photoTheme = new PhotoThemeCreator(this, params.lockInfo, (theme) =>
      this.applyNewTheme(theme),
    );
  }

  override componentDidMount(): void {
    // A silent refresh is enough, because the page already has the themes of the previous page to
    // show.
    this.themes.refreshSilently();
  }

  private onThemesLoaded({ userDetail }: ThemesOfUser) {
    // The library is of use only while the theme is on. If a load shows that it is off, perhaps
    // turned off elsewhere in the meantime, the page explains this and closes. Missing details
    // don't count as off.
    if (userDetail && isThemeOff(userDetail)) {
      this.pageView.showHUDMessage(strings('customThemeStoragePage.themeNotEnableTitle'));
      this.pageView.goBack();
    }
  }

  /**
   * Recomputed when the themes or the category change, and empty until there are themes.
   * `themeInfo` itself stays unfiltered, so the slot check still counts the themes of other tabs.
   */
  @computed get shownThemes(): readonly Theme[] {
    const { category } = this;
    return (
      this.themes.value?.themeInfo.themelist.filter((theme) => isInCategory(theme, category)) ?? []
    );
  }

  @actionBound setCategory(category: ThemeCategory): void {
    this.category = category;
  }

  @actionBound open({ themeId }: Theme): void {
    const { value: themes } = this.themes;
    if (themes) {
      const { lockInfo, userInfo } = this.params;
      const { category } = this;
      // The category goes along with the theme, so the next page knows from which tab it was
      // opened.
      const routeParams = { lockInfo, userInfo, themes, category, themeId };
      this.pageView.navigate('customThemeSelectThemePage', routeParams);
    }
  }

  @actionBound addPhotoTheme(): void {
    const { value } = this.themes;
    if (value) {
      this.photoTheme.promptForSource(value.themeInfo);
    }
  }

  private async applyNewTheme(theme: ThemeRow) {
    const { themes, pageView } = this;
    // Checked against the current themes, not those passed to `promptForSource`, because a refresh
    // may have replaced them while the photo was being prepared.
    if (!themes.value || !hasFreeSlot(themes.value.themeInfo)) {
      pageView.showHUDMessage(strings('customThemeStoragePage.themeCountLimitTip'));
      return;
    }
    // Resolves to whether the request was accepted, and the message below depends on it. The
    // loading message appears without delay and can't be cancelled.
    const isAccepted = await this.showLoadingWhile(
      themes.requestAction('set', theme, 'customThemeStoragePage.getDataFailPopContent'),
      { delay: 0, message: strings('customThemeStoragePage.themeSetting'), isUncancellable: true },
    );
    if (isAccepted) {
      pageView.showHUDMessage(strings('customThemeStoragePage.themeAlreadySetTitle'));
    }
  }
}
