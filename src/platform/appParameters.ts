import type { ReactNode } from 'react';
import type { LaunchProperties } from './launchProperties.types';

let current: LaunchProperties = {};

export function launchProperties(): LaunchProperties {
  return current;
}

/**
 * React Native gives the properties to the root component only; the one place that sees them
 * before it is drawn is the provider of a component around it. This one draws nothing of its own.
 */
export function keepLaunchProperties(app: { initialProps?: LaunchProperties }) {
  current = app.initialProps ?? {};
  return ({ children }: { children: ReactNode }) => children;
}
