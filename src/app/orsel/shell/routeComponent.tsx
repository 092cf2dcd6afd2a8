import type { Route } from '@orsel/foundation/constants/routeTable';
import type { MountedRoute } from '@orsel/framework/navigation/navigationAdapter';
import { RouteScreen } from '@orsel/framework/navigation/RouteScreen';
import type { ReactNode } from 'react';
import { screenClass } from './screens';

type RouteComponent = (mounted: MountedRoute) => ReactNode;

/** What React Navigation asks for when a route is first opened; the screen's module loads then. */
export function routeComponent(name: string, { screen = '' }: Route) {
  let component: RouteComponent | undefined;
  return () => {
    component ??= mountedScreen(name, screenClass(screen));
    return component;
  };
}

function mountedScreen(name: string, Screen: ReturnType<typeof screenClass>): RouteComponent {
  if (!Screen) {
    throw new Error(`The route ${name} has no screen`);
  }
  return (mounted) => <RouteScreen screen={Screen} {...mounted} />;
}
