/*
 * Shows the themes of one category as slides, with arrows at the sides, the state of the visible
 * theme and the buttons for it. The component holds no state of its own: it reads the list, the
 * index and the status from its store, and being an observer, it renders again when they change.
 * Swipes and arrows both end in `turnTo`, and buttons in `requestAction`. The status decides which
 * buttons exist, and `buttonAppearances` how they look.
 */
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Slides } from '@components/Slides';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { WIDTH } from '@orsel/foundation/screen/scaling';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { LockAndUser } from '../LockAndUser';
import { ThemePicture } from '../ThemePicture';
import type { ThemeCategory, ThemeTask } from '../themeRules';
import { buttonAppearances } from './buttonAppearances';
import { CustomThemeSelectThemePageStore } from './CustomThemeSelectThemePageStore';

/**
 * Adds this screen to the shared `RouteParams` interface by declaration merging, so that
 * `ScreenProps` and `ParamsOf` know its parameters.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    customThemeSelectThemePage: LockAndUser & {
      /**
       * Shown at once on opening, until the store has loaded newer ones.
       */
      themes: ThemesOfUser;
      /** The user can swipe through the themes of this category. */
      category: ThemeCategory;
      /** ID of the theme to show first. */
      themeId: number;
    };
  }
}

/**
 * The values are functions, so a text is looked up at render time and not when the module loads.
 * The `Record` type makes the compiler ask for an entry when a task is added.
 */
const taskTexts: Readonly<Record<ThemeTask, () => string>> = {
  setting: () => strings('customThemeSelectThemePage.themeSetting'),
  // "Sending", always in Chinese.
  sending: () => '下发中',
  removing: () => strings('customThemeSelectThemePage.removingThemeFromDeviceTitle'),
  deleting: () => strings('customThemeSelectThemePage.deletingThemeTitle'),
};

/** Shows one theme at a time, with the actions for it. */
@observer
export class CustomThemeSelectThemePage extends BaseComponent<
  CustomThemeSelectThemePageStore,
  ScreenProps<'customThemeSelectThemePage'>
> {
  /**
   * The store gets the parameters once, at construction. Later changes of the props don't reach
   * it.
   */
  constructor(props: ScreenProps<'customThemeSelectThemePage'>) {
    super(props, new CustomThemeSelectThemePageStore(props.params));
  }

  override render() {
    // `requestAction` can be taken off the store like this only because it is a bound action
    // there. The same goes for `turnTo`.
    const { shownThemes, index, theme, status, requestAction } = this.store;
    // The slides need a width in numbers. The remaining 30% is split between the two arrows: of
    // 400, the slide takes 280 and each arrow 60.
    const width = Math.floor(WIDTH() * 0.7);
    return (
      <Page
        fill
        header={<StaleDataBanner data={this.store.themes} />}
        footer={
          <View style={styles.actions}>
            {status.actions.map((action) => {
              const { kind, title } = buttonAppearances[action];
              return (
                // The key resets the button's loading state when another theme is shown.
                <View key={`${theme?.themeId} ${action}`} style={styles.action}>
                  <Button
                    kind={kind}
                    title={strings(title)}
                    onPress={() => requestAction(action)}
                  />
                </View>
              );
            })}
          </View>
        }
      >
        <Text
          style={[textStyles.detail, styles.position]}
        >{`${index + 1} / ${shownThemes.length}`}</Text>
        <View style={styles.slides}>
          {this.renderArrow(-1)}
          <View style={{ width }}>
            <Slides
              count={shownThemes.length}
              index={index}
              width={width}
              keyOf={(position) => String(shownThemes[position]?.themeId)}
              onIndexChange={this.store.turnTo}
              renderSlide={this.renderPicture}
            />
          </View>
          {this.renderArrow(1)}
        </View>
        <Text style={[textStyles.detail, styles.centered]}>
          {status.task && taskTexts[status.task]()}
        </Text>
        <Text style={[textStyles.title, styles.centered]}>{theme?.themeName}</Text>
      </Page>
    );
  }

  /**
   * An arrow function in a field, because it is passed on as `renderSlide` and needs `this`. A
   * position without a theme renders nothing. The URL as key gives each picture its own component
   * state.
   */
  private readonly renderPicture = (position: number) => {
    const theme = this.store.shownThemes[position];
    return (
      theme && (
        <ThemePicture
          key={theme.themeDesc.url}
          lockInfo={this.props.params.lockInfo}
          theme={theme}
          style={styles.picture}
        />
      )
    );
  };

  /**
   * The outer view is rendered even without a neighbour, so the slide stays centred at both ends.
   * At index 0, a step of -1 looks up position -1, which is undefined, and the touchable is left
   * out.
   */
  private renderArrow(step: 1 | -1) {
    const { shownThemes, index, turnTo } = this.store;
    const isForward = step === 1;
    return (
      <View style={styles.arrow}>
        {shownThemes[index + step] && (
          <Touchable
            label={
              shownThemes[index + step]?.themeName || strings('customThemeInfoPage.themeTitle')
            }
            onPress={() => turnTo(index + step)}
            style={styles.arrowTarget}
          >
            <Icon name={isForward ? 'chevronRight' : 'chevronLeft'} size={32} />
          </Touchable>
        )}
      </View>
    );
  }
}

/**
 * `centered` has a minimum height so that the line for the task keeps its place when no task is
 * running, and the slides above don't jump.
 */
const styles = StyleSheet.create({
  position: { marginTop: 16, textAlign: 'center' },
  centered: { minHeight: 20, paddingHorizontal: 16, textAlign: 'center' },
  slides: { flex: 1, flexDirection: 'row', marginVertical: 12 },
  picture: { flex: 1 },
  arrow: { flex: 1 },
  arrowTarget: { flex: 1 },
  // Keeps the height when there is no button.
  actions: { flexDirection: 'row', gap: 12, minHeight: 48 },
  action: { flex: 1 },
});
