import {
  CommonActions,
  type NavigationProp,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import type { Navigation } from '../routes';
import type { FocusEvents } from './FocusEvents';
import { seal } from './sealedParams';

/** What React Navigation gives to the screen of a route. */
export interface MountedRoute {
  navigation: NavigationProp<ParamListBase>;
  route: { key: string; params?: object };
}

/** The stack in which the screen lies, and its place there. The main tabs lie one level deeper. */
function placeInStack({ navigation, route }: MountedRoute) {
  let navigator: NavigationProp<ParamListBase> | undefined = navigation;
  let isOwn = (other: { key: string }) => other.key === route.key;
  while (navigator) {
    const state = navigator.getState();
    if (state.type === 'stack') {
      return { stack: state, index: state.routes.findIndex(isOwn) };
    }
    isOwn = (other: { key: string; state?: { key?: string } }) => other.state?.key === state.key;
    navigator = navigator.getParent();
  }
  return { index: -1 };
}

/** React Navigation as our screens want it. */
export function toNavigation(mounted: MountedRoute, focusEvents: FocusEvents): Navigation {
  const { navigation } = mounted;
  return {
    navigate: (...[name, params]) =>
      navigation.dispatch(CommonActions.navigate(name, seal(params), { pop: true })),
    push: (...[name, params]) => navigation.dispatch(StackActions.push(name, seal(params))),
    replace: (...[name, params]) => {
      const { stack, index } = placeInStack(mounted);
      const own = stack?.routes[index];
      if (own) {
        navigation.dispatch({
          ...StackActions.replace(name, seal(params)),
          source: own.key,
          target: stack.key,
        });
      }
    },
    goBack: () => {
      const { stack, index } = placeInStack(mounted);
      if (stack && index > 0) {
        navigation.dispatch({
          ...StackActions.pop(stack.routes.length - index),
          // Counted from the top of the stack, not from this screen.
          source: undefined,
          target: stack.key,
        });
      }
    },
    setParams: (params) => {
      // A screen that is sliding away still takes touches.
      if (placeInStack(mounted).index >= 0) {
        navigation.setParams(seal(params));
      }
    },
    reset: (...stack) =>
      navigation.dispatch(
        CommonActions.reset({
          index: stack.length - 1,
          routes: stack.map(([name, params]) => ({ name, params: seal(params) })),
        }),
      ),
    addListener: focusEvents.addListener,
  };
}
