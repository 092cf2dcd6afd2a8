import type { LaunchProperties } from './launchProperties.types';

let current: LaunchProperties = {};

export function launchProperties(): LaunchProperties {
  return current;
}

/** Call it before the first render. */
export function setLaunchProperties(app: { initialProps?: LaunchProperties }) {
  current = app.initialProps ?? {};
}
