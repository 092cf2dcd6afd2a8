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

/** The props that React Navigation passes to a screen. */
export interface MountedRoute {
  navigation: NavigationProp<ParamListBase>;
  route: { key: string; params?: object };
}

/** Returns the stack of a screen and its index. The index is -1 after the screen has closed. */
function findInStack({ navigation, route }: MountedRoute) {
  const state = navigation.getState();
  if (state.type === 'stack') {
    return { stack: state, index: state.routes.findIndex(({ key }) => key === route.key) };
  }
  // The screens of the main tabs are nested one level deeper.
  const stack = navigation.getParent()?.getState();
  return { stack, index: stack?.routes.findIndex(({ name }) => name === 'mainPage') ?? -1 };
}

/**
 * Keys of interrupting screens: those opened from a covered screen, e.g. for a visitor. They stay open when
 * the screens below them close.
 */
const interruptionKeys = new Set<string>();

/** Returns the index of the first interrupting screen above `index`, or the length of the stack. */
function nextInterruption(routes: readonly { key: string }[], index: number): number {
  const next = routes.findIndex(({ key }, place) => place > index && interruptionKeys.has(key));
  return next < 0 ? routes.length : next;
}

/** Cards are compared by serial number, because a refresh may have replaced the object. */
const comparableParams = (params: object) =>
  Object.fromEntries(
    Object.entries(params).map(([name, value]) => [
      name,
      value instanceof CardDeviceInfoModel ? value.sn : value,
    ]),
  );

/** Wraps React Navigation in the interface that the screens use. */
export function toNavigation(mounted: MountedRoute, focusEvents: FocusEvents): Navigation {
  const { navigation } = mounted;
  const open = (actionFor: (isCovered: boolean) => NavigationAction) => {
    const { stack, index } = findInStack(mounted);
    const isCovered = index >= 0 && !navigation.isFocused();
    navigation.dispatch(actionFor(isCovered));
    const top = findInStack(mounted).stack?.routes.at(-1);
    if (!top || stack?.routes.some(({ key }) => key === top.key)) {
      // An open screen was reused.
      return;
    }
    if (isCovered) {
      interruptionKeys.add(top.key);
    } else {
      // Hides the toast of the previous screen, because it could be mistaken for one of the new screen.
      toasts.hide();
    }
  };
  const isOnTop = (name: string, params: object = {}) => {
    const top = findInStack(mounted).stack?.routes.at(-1);
    return (
      top?.name === name &&
      compareShallow(comparableParams(unwrapParams(top.params)), comparableParams(params))
    );
  };
  return {
    navigate: (...[name, params]) =>
      open((isCovered) =>
        // The user may be using a screen of the same kind for another lock. `push` keeps that screen open
        // below the new one.
        isCovered && !isOnTop(name, params)
          ? StackActions.push(name, wrapParams(params))
          : CommonActions.navigate(name, wrapParams(params), { pop: !isCovered }),
      ),
    push: (...[name, params]) => open(() => StackActions.push(name, wrapParams(params))),
    replace: (...[name, params]) => {
      const { stack, index } = findInStack(mounted);
      const ownRoute = stack?.routes[index];
      if (ownRoute) {
        navigation.dispatch({
          ...StackActions.replace(name, wrapParams(params)),
          source: ownRoute.key,
          target: stack.key,
        });
        const next = findInStack(mounted).stack?.routes[index];
        if (next && interruptionKeys.has(ownRoute.key)) {
          interruptionKeys.add(next.key);
        }
      }
    },
    goBack: () => {
      const { stack, index } = findInStack(mounted);
      if (!stack || index <= 0) {
        return;
      }
      const end = nextInterruption(stack.routes, index);
      if (end < stack.routes.length) {
        // `pop` would also close the interrupting screen on top.
        const routes = [...stack.routes.slice(0, index), ...stack.routes.slice(end)];
        navigation.dispatch({
          ...CommonActions.reset({ ...stack, routes, index: routes.length - 1 }),
          // Applies the action to the whole stack instead of this screen.
          source: undefined,
          target: stack.key,
        });
      } else {
        navigation.dispatch({
          ...StackActions.pop(stack.routes.length - index),
          // Otherwise, React Navigation would pop relative to this screen.
          source: undefined,
          target: stack.key,
        });
      }
    },
    setOptions: (options) => navigation.setOptions(options),
    reset: (...screens) => {
      const { stack, index } = findInStack(mounted);
      const routes = screens.map(([name, params]) => ({ name, params: wrapParams(params) }));
      const above = stack?.routes.slice(nextInterruption(stack.routes, index)) ?? [];
      // After sign-out, the screens of the former user must not stay open.
      const remaining = routes.some(({ name }) => name === 'login') ? [] : above;
      const newRoutes = [
        ...routes,
        ...remaining.map(({ key, name, params }) => ({ key, name, params })),
      ];
      navigation.dispatch(CommonActions.reset({ index: newRoutes.length - 1, routes: newRoutes }));
    },
    isFocused: () => navigation.isFocused(),
    addListener: focusEvents.addListener,
  };
}
