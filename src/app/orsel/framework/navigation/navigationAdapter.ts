import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import {
  CommonActions,
  type NavigationAction,
  type NavigationProp,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import { compareShallow } from 'mobx';
import { toasts } from '../hud/toasts';
import type { Navigation } from '../routes';
import type { FocusEvents } from './FocusEvents';
import { unwrapParams, wrapParams } from './wrappedParams';

/** What React Navigation gives to the screen of a route. */
export interface MountedRoute {
  navigation: NavigationProp<ParamListBase>;
  route: { key: string; params?: object };
}

/** The stack in which the screen lies, and its place there: -1 once it has closed. */
function placeInStack({ navigation, route }: MountedRoute) {
  const state = navigation.getState();
  if (state.type === 'stack') {
    return { stack: state, index: state.routes.findIndex(({ key }) => key === route.key) };
  }
  // The main tabs lie one level deeper.
  const stack = navigation.getParent()?.getState();
  return { stack, index: stack?.routes.findIndex(({ name }) => name === 'mainPage') ?? -1 };
}

/**
 * Keys of the screens that were opened from below what the user was doing, as for a visitor who rings.
 * Whatever lies under them goes on, but never takes them along when it closes.
 */
const interruptionKeys = new Set<string>();

/** The first such screen above the one at `index`, or where the stack ends. */
function nextInterruption(routes: readonly { key: string }[], index: number): number {
  const next = routes.findIndex(({ key }, place) => place > index && interruptionKeys.has(key));
  return next < 0 ? routes.length : next;
}

/** What tells a screen from others of its kind. The card of a device may have become another one since. */
const comparableParams = (params: object) =>
  Object.fromEntries(
    Object.entries(params).map(([name, value]) => [
      name,
      value instanceof CardDeviceInfoModel ? value.sn : value,
    ]),
  );

/** React Navigation as our screens want it. */
export function toNavigation(mounted: MountedRoute, focusEvents: FocusEvents): Navigation {
  const { navigation } = mounted;
  const open = (actionFor: (isCovered: boolean) => NavigationAction) => {
    const { stack, index } = placeInStack(mounted);
    const isCovered = index >= 0 && !navigation.isFocused();
    navigation.dispatch(actionFor(isCovered));
    const top = placeInStack(mounted).stack?.routes.at(-1);
    if (!top || stack?.routes.some(({ key }) => key === top.key)) {
      return;
    }
    if (isCovered) {
      interruptionKeys.add(top.key);
    } else {
      // What it said of the screen before would be read as if it were about this one.
      toasts.hide();
    }
  };
  const isOnTop = (name: string, params: object = {}) => {
    const top = placeInStack(mounted).stack?.routes.at(-1);
    return (
      top?.name === name &&
      compareShallow(comparableParams(unwrapParams(top.params)), comparableParams(params))
    );
  };
  return {
    navigate: (...[name, params]) =>
      open((isCovered) =>
        // Somebody may be busy on a screen of the same kind, with another lock: they want to find it again.
        isCovered && !isOnTop(name, params)
          ? StackActions.push(name, wrapParams(params))
          : CommonActions.navigate(name, wrapParams(params), { pop: !isCovered }),
      ),
    push: (...[name, params]) => open(() => StackActions.push(name, wrapParams(params))),
    replace: (...[name, params]) => {
      const { stack, index } = placeInStack(mounted);
      const own = stack?.routes[index];
      if (own) {
        navigation.dispatch({
          ...StackActions.replace(name, wrapParams(params)),
          source: own.key,
          target: stack.key,
        });
        const next = placeInStack(mounted).stack?.routes[index];
        if (next && interruptionKeys.has(own.key)) {
          interruptionKeys.add(next.key);
        }
      }
    },
    goBack: () => {
      const { stack, index } = placeInStack(mounted);
      if (!stack || index <= 0) {
        return;
      }
      const end = nextInterruption(stack.routes, index);
      if (end < stack.routes.length) {
        const routes = [...stack.routes.slice(0, index), ...stack.routes.slice(end)];
        navigation.dispatch({
          ...CommonActions.reset({ ...stack, routes, index: routes.length - 1 }),
          source: undefined,
          target: stack.key,
        });
      } else {
        navigation.dispatch({
          ...StackActions.pop(stack.routes.length - index),
          // Counted from the top of the stack, not from this screen.
          source: undefined,
          target: stack.key,
        });
      }
    },
    setOptions: (options) => navigation.setOptions(options),
    reset: (...screens) => {
      const { stack, index } = placeInStack(mounted);
      const routes = screens.map(([name, params]) => ({ name, params: wrapParams(params) }));
      const above = stack?.routes.slice(nextInterruption(stack.routes, index)) ?? [];
      // Nothing stays open for who is signed out.
      const kept = routes.some(({ name }) => name === 'login') ? [] : above;
      const all = [...routes, ...kept.map(({ key, name, params }) => ({ key, name, params }))];
      navigation.dispatch(CommonActions.reset({ index: all.length - 1, routes: all }));
    },
    isFocused: () => navigation.isFocused(),
    addListener: focusEvents.addListener,
  };
}
