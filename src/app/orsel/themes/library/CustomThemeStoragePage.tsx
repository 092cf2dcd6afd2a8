import { Page } from '@components/Page';
import { Tabs } from '@components/Tabs';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadedView } from '@orsel/framework/widgets/LoadedView';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { Shelf } from '../themeRules';
import type { UserOfLock } from '../UserOfLock';
import { CustomThemeStoragePageStore } from './CustomThemeStoragePageStore';
import { ThemeGrid } from './ThemeGrid';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    customThemeStoragePage: UserOfLock & {
      /** As the screen before has read them. */
      themes: ThemesOfUser;
      /** On which the user begins. */
      shelf: Shelf;
      /** Runs when the screen closes. */
      reloadData: () => void;
    };
  }
}

const parts = ['all', 'personal', 'public'] as const;

/** All pictures with which a lock can greet its users. */
@observer
export class CustomThemeStoragePage extends BaseComponent<
  CustomThemeStoragePageStore,
  ScreenProps<'customThemeStoragePage'>
> {
  constructor(props: ScreenProps<'customThemeStoragePage'>) {
    super(props, new CustomThemeStoragePageStore(props.params));
    this.whenClosed(props.params.reloadData);
  }

  override render() {
    const { store } = this;
    const { lockInfo } = this.props.params;
    return (
      <Page fill head={this.renderTabs()}>
        <LoadedView of={store.themes}>
          {({ themeInfo, userDetail }) => (
            <ThemeGrid
              // Another shelf is seen from its beginning.
              key={store.shelf}
              lockInfo={lockInfo}
              themes={store.shown}
              choice={userDetail ?? {}}
              isFree={themeInfo.themeCount.isLimitedTimeFreeAvailable}
              onOpen={store.open}
              onAdd={store.shelf === 'all' || store.shelf === 'personal' ? store.addOwn : undefined}
              refresh={store.themes.load}
            />
          )}
        </LoadedView>
      </Page>
    );
  }

  private renderTabs() {
    const { showsMoving, part, showMoving, showPart } = this.store;
    return (
      <>
        {this.props.params.lockInfo.supportGifTheme && (
          <Tabs
            underlined
            tabs={[
              { title: strings('customThemeStoragePage.stillTheme') },
              { title: strings('customThemeStoragePage.dynamicTheme') },
            ]}
            chosen={showsMoving ? 1 : 0}
            onChoose={(index) => showMoving(index === 1)}
          />
        )}
        {!showsMoving && (
          <Tabs
            tabs={[
              { title: strings('customThemeStoragePage.allTheme') },
              { title: strings('customThemeStoragePage.personalTheme') },
              { title: strings('customThemeStoragePage.publicTheme') },
            ]}
            chosen={parts.indexOf(part)}
            onChoose={(index) => showPart(parts[index] ?? 'all')}
          />
        )}
      </>
    );
  }
}
