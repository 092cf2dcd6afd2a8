import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ParamsOf } from '@orsel/framework/routes';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { actionBound, computed, observable } from 'mobx';
import { tellLockNews } from '../showThemeReports';
import { hasRoom, isOff, isOnShelf, type Shelf } from '../themeRules';
import { UserThemes } from '../UserThemes';
import { OwnPicture } from './PhotoTheme';

export class CustomThemeStoragePageStore extends BasePageStore {
  readonly name = 'CustomThemeStoragePageStore';
  readonly themes: UserThemes;
  @observable accessor shelf: Shelf;
  private readonly ownPicture: OwnPicture;

  constructor(private readonly params: ParamsOf<'customThemeStoragePage'>) {
    super();
    this.shelf = params.shelf;
    this.themes = new UserThemes(this, {
      ...params,
      known: params.themes,
      check: (themes) => this.check(themes),
    });
    tellLockNews(this, params);
    this.ownPicture = new OwnPicture(this, params.lockInfo, (theme) => this.set(theme));
  }

  override componentDidMount(): void {
    this.themes.renew();
  }

  /** Whoever has no theme any more has nothing to choose. */
  private check({ userDetail }: ThemesOfUser) {
    if (userDetail && isOff(userDetail)) {
      this.pageView.showHUDMessage(strings('customThemeStoragePage.themeNotEnableTitle'));
      this.pageView.goBack();
    }
  }

  @computed get shown(): readonly Theme[] {
    const { shelf } = this;
    return this.themes.value?.themeInfo.themelist.filter((theme) => isOnShelf(theme, shelf)) ?? [];
  }

  @actionBound choose(shelf: Shelf): void {
    this.shelf = shelf;
  }

  @actionBound open({ themeId }: Theme): void {
    const { value: themes } = this.themes;
    if (themes) {
      const { lockInfo, userInfo } = this.params;
      const { shelf } = this;
      const to = { lockInfo, userInfo, themes, shelf, themeId };
      this.pageView.navigate('customThemeSelectThemePage', to);
    }
  }

  @actionBound addOwn(): void {
    const { value } = this.themes;
    if (value) {
      this.ownPicture.offer(value.themeInfo);
    }
  }

  /** Greets the user with the picture that they have just made. */
  private async set(theme: ThemeRow) {
    const { themes, pageView } = this;
    if (!themes.value || !hasRoom(themes.value.themeInfo)) {
      pageView.showHUDMessage(strings('customThemeStoragePage.themeCountLimitTip'));
      return;
    }
    const isTaken = await this.whileLoading(
      themes.order('set', theme, 'customThemeStoragePage.getDataFailPopContent'),
      { delay: 0, message: strings('customThemeStoragePage.themeSetting'), isOrder: true },
    );
    if (isTaken) {
      pageView.showHUDMessage(strings('customThemeStoragePage.themeAlreadySetTitle'));
    }
  }
}
