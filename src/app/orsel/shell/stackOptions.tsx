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
/** What a header leaves free right of its buttons, on either side. */
const BESIDE_BUTTONS = 10;

/** What all screens of the stack begin with. Built once, when the navigator is. */
export function stackOptions(): StackNavigationOptions {
  const statusBarHeight = topInset();
  return {
    presentation: 'card',
    transitionSpec: { open: motion(220), close: motion(180) },
    gestureEnabled: false,
    cardStyle: cardStyle(),
    headerStatusBarHeight: statusBarHeight,
    headerStyle: [styles.header, { height: HEADER_HEIGHT + statusBarHeight }],
    headerTitleAlign: 'center',
    headerTitleStyle: styles.title,
    headerTitleAllowFontScaling: false,
    // A long title gives way: it would push the buttons off the screen.
    headerTitleContainerStyle: {
      flexShrink: 1,
      marginHorizontal: besideTitle() - BESIDE_BUTTONS,
    },
    headerBackImage: () => (
      <View style={styles.back}>
        <Icon name="arrowLeft" size={24} color={COLOR.fontColor} />
      </View>
    ),
    headerBackButtonDisplayMode: 'minimal',
    headerBackAccessibilityLabel: strings('common.backTxt'),
    // Both sides alike, so that the title stands in the middle.
    headerLeftContainerStyle: { marginRight: BESIDE_BUTTONS },
    headerRightContainerStyle: { marginRight: BESIDE_BUTTONS },
  };
}

/** Small phones leave less, or their titles would be cut off. */
function besideTitle(): number {
  const usual = isAndroid() ? 56 : 70;
  return Math.min(usual, Math.floor(PX2DP_W(usual)));
}

/** Shorter than the navigator's own: whoever opens a lock waits for nothing else. In milliseconds. */
const motion = (duration: number) => ({
  animation: 'timing' as const,
  config: { duration, easing: Easing.out(Easing.cubic) },
});

/** Asked anew whenever a screen is drawn: the phone's setting may change while the app runs. */
export const stackAnimation = () => (isMotionReduced() ? 'none' : 'slide_from_right');

/** Keeps a screen clear of the phone's lower edge, which has the colour of the upper one. */
function cardStyle(edge = 'transparent') {
  const ground = edge === 'transparent' ? undefined : { backgroundColor: edge };
  return [styles.card, { paddingBottom: bottomInset() }, ground];
}

export function routeOptions(
  name: string,
  { title, titleKey, header, swipeBack }: Route,
): StackNavigationOptions {
  return {
    title: titleKey ? strings(titleKey) : (title ?? ''),
    ...(header === false && { headerShown: false }),
    ...(swipeBack === false && { gestureEnabled: false }),
    // The bar of the tabs reaches the window's lower edge.
    ...(name === 'mainPage' && { cardStyle: styles.card }),
    // Nobody waits for the first screen to slide in: the launch screen gives way to it at once.
    ...((name === 'mainPage' || name === 'login') && { animation: 'none' }),
  };
}

/** What the screen itself says of its look; asked only once the screen is opened. */
export function ownOptions({ screen = '' }: Route, params: object = {}): StackNavigationOptions {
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
  // As large as a finger needs it, with the arrow at its left, above the edge of the page's content.
  back: { width: 44, height: HEADER_HEIGHT, justifyContent: 'center', marginLeft: 2 },
  // "System" is the font of all other texts; the navigator's own differs from it.
  title: { fontFamily: 'System', fontSize: 20, fontWeight: 'normal', color: COLOR.fontColor },
});
