import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { Route } from '@orsel/foundation/constants/routeTable';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { bottomInset, topInset } from '@orsel/foundation/screen/ScreenUtils';
import { PX2DP_W } from '@orsel/foundation/screen/scaling';
import { statusBarOf } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import { isMotionReduced } from '@platform/reducedMotion';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { Easing, StyleSheet, View } from 'react-native';
import { screenClass } from './screens';

const HEADER_HEIGHT = 44;
const BUTTON_MARGIN = 10;

/** Default options of all screens. */
export function stackOptions(): StackNavigationOptions {
  const statusBarHeight = topInset();
  return {
    presentation: 'card',
    transitionSpec: { open: transition(220), close: transition(180) },
    gestureEnabled: false,
    cardStyle: cardStyle(),
    headerStatusBarHeight: statusBarHeight,
    headerStyle: [styles.header, { height: HEADER_HEIGHT + statusBarHeight }],
    headerTitleAlign: 'center',
    headerTitleStyle: styles.title,
    headerTitleAllowFontScaling: false,
    headerTitleContainerStyle: {
      // Truncates a long title, which would otherwise push the buttons off the screen.
      flexShrink: 1,
      // Each side already has a margin of `BUTTON_MARGIN`.
      marginHorizontal: titleMargin() - BUTTON_MARGIN,
    },
    headerBackImage: () => (
      <View style={styles.back}>
        <Icon name="arrowLeft" size={24} color={COLOR.fontColor} />
      </View>
    ),
    headerBackButtonDisplayMode: 'minimal',
    headerBackAccessibilityLabel: strings('common.backTxt'),
    // The same on both sides, to keep the title centered.
    headerLeftContainerStyle: { marginRight: BUTTON_MARGIN },
    headerRightContainerStyle: { marginRight: BUTTON_MARGIN },
  };
}

/** Smaller on small phones, where the title would be cut off. */
function titleMargin(): number {
  const defaultMargin = isAndroid() ? 56 : 70;
  return Math.min(defaultMargin, Math.floor(PX2DP_W(defaultMargin)));
}

/** Faster than React Navigation's default. */
const transition = (duration: number) => ({
  animation: 'timing' as const,
  config: { duration, easing: Easing.out(Easing.cubic) },
});

/** A function, because the user can turn off animations in the phone's settings while the app is running. */
export const stackAnimation = () => (isMotionReduced() ? 'none' : 'slide_from_right');

/**
 * Keeps a screen's content above the phone's bottom inset, and gives the inset the color of the status bar.
 */
function cardStyle(statusBarColor = 'transparent') {
  const background =
    statusBarColor === 'transparent' ? undefined : { backgroundColor: statusBarColor };
  return [styles.card, { paddingBottom: bottomInset() }, background];
}

export function routeOptions(
  name: string,
  { title, titleKey, header, swipeBack }: Route,
): StackNavigationOptions {
  return {
    title: titleKey ? strings(titleKey) : (title ?? ''),
    ...(header === false && { headerShown: false }),
    ...(swipeBack === false && { gestureEnabled: false }),
    // The tab bar extends to the bottom of the window.
    ...(name === 'mainPage' && { cardStyle: styles.card }),
    // The launch screen disappears without an animation, so the first screen must not slide in.
    ...((name === 'mainPage' || name === 'login') && { animation: 'none' }),
  };
}

/** Options defined by the screen itself. Loads its module, so call this only when the screen opens. */
export function ownOptions({ screen }: Route, params: object = {}): StackNavigationOptions {
  const Screen = screenClass(screen);
  if (!Screen) {
    return {};
  }
  const { navigationOptions: options } = Screen;
  return {
    cardStyle: cardStyle(statusBarOf(Screen).backgroundColor),
    ...(typeof options === 'function' ? options(params) : options),
  };
}

const styles = StyleSheet.create({
  card: { flex: 1, backgroundColor: COLOR.COLOR_WHITE },
  header: {
    backgroundColor: COLOR.COLOR_WHITE,
    borderBottomWidth: 0.5,
    borderBottomColor: COLOR.COLOR_DDDDDF,
    elevation: 0,
    shadowOpacity: 0,
  },
  // Large enough as a touch target. The arrow aligns with the left edge of the page's content.
  back: { width: 44, height: HEADER_HEIGHT, justifyContent: 'center', marginLeft: 2 },
  // The font of all other texts. React Navigation would use a different one.
  title: { fontFamily: 'System', fontSize: 20, fontWeight: 'normal', color: COLOR.fontColor },
});
