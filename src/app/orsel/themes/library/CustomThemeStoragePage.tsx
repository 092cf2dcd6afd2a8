import { Page } from '@components/Page';
import { Tabs } from '@components/Tabs';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { OldNews } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadedView } from '@orsel/framework/widgets/LoadableView';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { UserOfLock } from '../LockAndUser';
import type { Shelf } from '../themeRules';
import { CustomThemeStoragePageStore } from './CustomThemeStoragePageStore';
import { ThemeGrid } from './ThemeGrid';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    customThemeStoragePage: UserOfLock & {
      /** As the screen before has read them. */
      themes: ThemesOfUser;
      /** On which the user begins. */
      shelf: Shelf;
    };
  }
}

/** The library, shelf by shelf. */
const shelves: readonly (readonly [Shelf, StringKey])[] = [
  ['all', 'customThemeStoragePage.allTheme'],
  ['personal', 'customThemeStoragePage.personalTheme'],
  ['public', 'customThemeStoragePage.publicTheme'],
];

/** The same for a lock that can show moving pictures: "All" would promise these too. */
const shelvesWithMoving: typeof shelves = [
  ['all', 'customThemeStoragePage.stillTheme'],
  ...shelves.slice(1),
  ['dynamic', 'customThemeStoragePage.dynamicTheme'],
];

/** All pictures with which a lock can greet its users. */
@observer
export class CustomThemeStoragePage extends BaseComponent<
  CustomThemeStoragePageStore,
  ScreenProps<'customThemeStoragePage'>
> {
  constructor(props: ScreenProps<'customThemeStoragePage'>) {
    super(props, new CustomThemeStoragePageStore(props.params));
  }

  override render() {
    const { store } = this;
    const { lockInfo } = this.props.params;
    return (
      <Page
        fill
        head={
          <>
            <OldNews of={store.themes} />
            {this.renderTabs()}
          </>
        }
      >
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
              refresh={store.themes.refresh}
            />
          )}
        </LoadedView>
      </Page>
    );
  }

  private renderTabs() {
    const { shelf, choose } = this.store;
    const offered = this.props.params.lockInfo.supportGifTheme ? shelvesWithMoving : shelves;
    return (
      <Tabs
        tabs={offered.map(([, title]) => ({ title: strings(title) }))}
        chosen={offered.findIndex(([one]) => one === shelf)}
        onChoose={(index) => choose(offered[index]?.[0] ?? 'all')}
      />
    );
  }
}
