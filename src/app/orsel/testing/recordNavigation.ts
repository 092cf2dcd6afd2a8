import type { Navigation } from '@orsel/framework/routes';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { action, observable } from 'mobx';

/** Leads nowhere, and notes where to: `['navigate', 'lockDetailPage', { lockInfo }]`. */
export function recordNavigation() {
  const steps: unknown[][] = [];
  const record =
    (kind: keyof Navigation) =>
    (...to: unknown[]) => {
      steps.push([kind, ...to]);
    };
  const header = observable.box<StackNavigationOptions>({}, { deep: false });
  const navigation: Navigation = {
    setOptions: action((options) => header.set(options)),
    navigate: record('navigate'),
    push: record('push'),
    replace: record('replace'),
    goBack: record('goBack'),
    reset: record('reset'),
    isFocused: () => true,
    addListener: () => () => undefined,
  };
  return { steps, navigation, header };
}
