import type { Navigation } from '@orsel/framework/routes';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { action, observable } from 'mobx';

/**
 * Returns a fake `navigation` that records its calls, such as `['navigate', 'lockDetailPage', { lockInfo }]`.
 */
export function recordNavigation() {
  const navigationCalls: unknown[][] = [];
  const record =
    (method: keyof Navigation) =>
    (...args: unknown[]) => {
      navigationCalls.push([method, ...args]);
    };
  const screenOptions = observable.box<StackNavigationOptions>({}, { deep: false });
  const navigation: Navigation = {
    setOptions: action((options) => screenOptions.set(options)),
    navigate: record('navigate'),
    push: record('push'),
    replace: record('replace'),
    goBack: record('goBack'),
    reset: record('reset'),
    isFocused: () => true,
    addListener: () => () => undefined,
  };
  return { navigationCalls, navigation, screenOptions };
}
