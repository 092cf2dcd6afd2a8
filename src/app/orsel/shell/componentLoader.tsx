import type { Route } from '@orsel/foundation/constants/routeTable';
import type { MountedRoute } from '@orsel/framework/navigation/navigationAdapter';
import { RouteScreen } from '@orsel/framework/navigation/RouteScreen';
import type { ReactNode } from 'react';
import { screenClass } from './screens';

type RouteComponent = (props: MountedRoute) => ReactNode;

/**
 * Returns the `getComponent` function for React Navigation, which loads the screen's module when the route is
 * first opened.
 */
export function componentLoader(name: string, { screen }: Route) {
  let component: RouteComponent | undefined;
  return () => {
    component ??= createRouteComponent(name, screenClass(screen));
    return component;
  };
}

function createRouteComponent(
  name: string,
  Screen: ReturnType<typeof screenClass>,
): RouteComponent {
  if (!Screen) {
    throw new Error(`The route ${name} has no screen`);
  }
  return (props) => <RouteScreen screen={Screen} {...props} />;
}
