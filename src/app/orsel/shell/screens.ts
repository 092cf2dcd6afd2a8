import type { NavigationOptions } from '@orsel/framework/navigationOptions';
import type { ScreenProps } from '@orsel/framework/routes';
import type { ComponentType } from 'react';

type ScreenClass = ComponentType<ScreenProps> & { navigationOptions?: NavigationOptions };

/** All screen modules by path. Each is evaluated on first use, to keep the app's start fast. */
const modules = require.context('../..', true, /(Page|Viewer)\.tsx$/);

const paths = new Map(modules.keys().map((path) => [fileName(path), path]));

function fileName(path: string) {
  return path.slice(path.lastIndexOf('/') + 1, -'.tsx'.length);
}

/** Finds a screen's class by its name, which is also its file name. */
export function screenClass(name = ''): ScreenClass | undefined {
  const path = paths.get(name);
  return path === undefined ? undefined : modules<Record<string, ScreenClass>>(path)[name];
}
