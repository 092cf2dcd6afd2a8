/*
 * Renders the theme switch of one lock user and, while the theme is on, a row that opens the
 * library and a picture of the theme. The store loads the themes, and the page draws its content
 * once they include the details of the user. Whether the switch is on or pending is derived from
 * these details on each render, while the theme and the reachability of the lock come from the
 * store. Presses go back to the store, which checks permission before it changes anything or opens
 * the library.
 */
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { LockUserDetail } from '@orsel/cloud/api/responses/locks';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { LockAndUser } from '../LockAndUser';
import { ThemePicture } from '../ThemePicture';
import { getThemeSwitch, isBeingSet } from '../themeRules';
import { CustomThemeInfoPageStore } from './CustomThemeInfoPageStore';
import { ThemeSwitchRow } from './ThemeSwitchRow';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /**
     * The page needs just the lock and the user. It loads the themes itself, unlike the library
     * page, which gets them as a param.
     */
    customThemeInfoPage: LockAndUser;
  }
}

/** Shows the theme with which a lock greets one of its users, and a switch to turn it on or off. */
@observer
export class CustomThemeInfoPage extends BaseComponent<
  CustomThemeInfoPageStore,
  ScreenProps<'customThemeInfoPage'>
> {
  constructor(props: ScreenProps<'customThemeInfoPage'>) {
    super(props, new CustomThemeInfoPageStore(props.params));
  }

  override render() {
    // `themes` feeds the banner and the content, while `refresh` of the store also checks again
    // whether the lock can be reached. Using `themes.refresh` here would leave that state
    // outdated.
    const { themes, refresh } = this.store;
    return (
      <Page header={<StaleDataBanner data={themes} />} onRefresh={refresh}>
        <LoadableView data={themes}>
          {({ themeInfo, userDetail }) => userDetail && this.renderUserTheme(themeInfo, userDetail)}
        </LoadableView>
      </Page>
    );
  }

  private renderUserTheme({ themeCount }: ThemesOfUser['themeInfo'], userDetail: LockUserDetail) {
    // `theme` is taken from the store rather than looked up in the loaded data, because the store
    // keeps the last known theme when a reload doesn't contain it. It can still be undefined, in
    // which case the row has no content and no picture is drawn. The picture has the URL as its
    // key, so another theme mounts a new picture instead of updating the old one.
    const { lockInfo, theme, openLibrary, pressSwitch } = this.store;
    // While a change is pending, `isOn` is already the new state. The library row and the picture
    // therefore appear as soon as turning on has been requested, and disappear as soon as turning
    // off has.
    const { isOn } = getThemeSwitch(userDetail);
    return (
      <>
        <CellGroup>
          <ThemeSwitchRow
            {...getThemeSwitch(userDetail)}
            themeCount={themeCount.usedThemeCount}
            isReachable={this.store.switch.lockState === 'awake'}
            onPress={pressSwitch}
          />
          {isOn && (
            <NormalTextCell
              title={strings('customThemeInfoPage.themeWelcomeTitle')}
              content={theme && (theme.themeName || strings('customThemeInfoPage.themeTitle'))}
              showEntryIcon
              onClick={openLibrary}
            />
          )}
        </CellGroup>
        {isOn && theme && (
          <View style={styles.theme}>
            <ThemePicture
              key={theme.themeDesc.url}
              lockInfo={lockInfo}
              theme={theme}
              style={styles.picture}
            />
            {isBeingSet(userDetail) && (
              <Text style={textStyles.detail}>{strings('customThemeInfoPage.themeSetting')}</Text>
            )}
          </View>
        )}
      </>
    );
  }
}

/**
 * `stretch` overrides the centering for the picture, so it takes the full width while the text
 * below it stays centered. The picture fills the free height but keeps at least 240.
 */
const styles = StyleSheet.create({
  theme: { flex: 1, alignItems: 'center', gap: 12 },
  picture: { flex: 1, alignSelf: 'stretch', minHeight: 240 },
});
