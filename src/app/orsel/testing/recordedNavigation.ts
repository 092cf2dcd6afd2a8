import type { Navigation } from '@orsel/framework/routes';

/** Leads nowhere, and notes where to: `['navigate', 'lockDetailPage', { lockInfo }]`. */
export function recordedNavigation() {
  const steps: unknown[][] = [];
  const record =
    (kind: keyof Navigation) =>
    (...to: unknown[]) => {
      steps.push([kind, ...to]);
    };
  const navigation: Navigation = {
    navigate: record('navigate'),
    push: record('push'),
    replace: record('replace'),
    goBack: record('goBack'),
    setParams: record('setParams'),
    reset: record('reset'),
    addListener: () => () => undefined,
  };
  return { steps, navigation };
}
