import type { LaunchProperties } from './launchProperties.types';

let current: LaunchProperties = {};

export function launchProperties(): LaunchProperties {
  return current;
}

/** Before the app is drawn. */
export function setLaunchProperties(app: { initialProps?: LaunchProperties }) {
  current = app.initialProps ?? {};
}
