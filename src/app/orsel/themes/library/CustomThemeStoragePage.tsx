/*
 * Shows the themes of a lock in a grid, with tabs that narrow them to a category. The selected
 * category lives in the store: a tab press sets it, the store filters the loaded themes by it, and
 * the observing page renders the new selection. The grid also gets the user's details, to know the
 * current choice, and callbacks that open a theme or add one from a photo. The model of the lock
 * decides which set of tabs is used.
 */
import { Page } from '@components/Page';
import { Tabs } from '@components/Tabs';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { LockAndUser } from '../LockAndUser';
import type { ThemeCategory } from '../themeRules';
import { CustomThemeStoragePageStore } from './CustomThemeStoragePageStore';
import { ThemeGrid } from './ThemeGrid';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    customThemeStoragePage: LockAndUser & {
      /**
       * Themes that the previous page has already loaded. The store starts with them and refreshes
       * them after mounting.
       */
      themes: ThemesOfUser;
      /** The tab to show first. */
      category: ThemeCategory;
    };
  }
}

/**
 * The position in this list is the position of the tab. `renderTabs` converts between index and
 * category with it, so the order can change freely, except that 'all' has to stay first: the list
 * below replaces the first entry by `slice(1)`.
 */
const categories: readonly (readonly [ThemeCategory, StringKey])[] = [
  ['all', 'customThemeStoragePage.allTheme'],
  ['personal', 'customThemeStoragePage.personalTheme'],
  ['public', 'customThemeStoragePage.publicTheme'],
];

/**
 * For locks that support animated themes. Animated themes have their own tab, so the first tab is called
 * "still" instead of "all".
 */
const categoriesWithDynamic: typeof categories = [
  ['all', 'customThemeStoragePage.stillTheme'],
  ...categories.slice(1),
  ['dynamic', 'customThemeStoragePage.dynamicTheme'],
];

/** All themes with which a lock can greet its users. */
@observer
export class CustomThemeStoragePage extends BaseComponent<
  CustomThemeStoragePageStore,
  ScreenProps<'customThemeStoragePage'>
> {
  constructor(props: ScreenProps<'customThemeStoragePage'>) {
    super(props, new CustomThemeStoragePageStore(props.params));
  }

  override render() {
    // Themes can be added from the tabs 'all' and 'personal'. On the others `onAdd` is undefined.
    // If the details of the user are missing, the grid gets an empty choice instead of undefined.
    const { store } = this;
    const { lockInfo } = this.props.params;
    return (
      <Page
        fill
        header={
          <>
            <StaleDataBanner data={store.themes} />
            {this.renderTabs()}
          </>
        }
      >
        <LoadableView data={store.themes}>
          {({ themeInfo, userDetail }) => (
            <ThemeGrid
              // Resets the scroll position when the user selects another tab.
              key={store.category}
              lockInfo={lockInfo}
              themes={store.shownThemes}
              // The details of the lock user contain the chosen theme.
              choice={userDetail ?? {}}
              isFree={themeInfo.themeCount.isLimitedTimeFreeAvailable}
              onOpen={store.open}
              onAdd={
                store.category === 'all' || store.category === 'personal'
                  ? store.addPhotoTheme
                  : undefined
              }
              refresh={store.themes.refresh}
            />
          )}
        </LoadableView>
      </Page>
    );
  }

  private renderTabs() {
    const { category, setCategory } = this.store;
    // The same list has to serve for the titles, the selected index and `onSelect`, or a press
    // would select the wrong category. With `supportGifTheme` the order is all, personal, public,
    // dynamic, so 'dynamic' has index 3. Without it, `findIndex` would return -1 for 'dynamic',
    // which is why the page that opens this one passes 'all' for such locks. An index without a
    // tab falls back to 'all'.
    const tabs = this.props.params.lockInfo.supportGifTheme ? categoriesWithDynamic : categories;
    return (
      <Tabs
        tabs={tabs.map(([, title]) => ({ title: strings(title) }))}
        selectedIndex={tabs.findIndex(([tab]) => tab === category)}
        onSelect={(index) => setCategory(tabs[index]?.[0] ?? 'all')}
      />
    );
  }
}
