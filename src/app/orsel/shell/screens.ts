import type { NavigationOptions } from '@orsel/framework/navigationOptions';
import type { ScreenProps } from '@orsel/framework/routes';
import type { ComponentType } from 'react';

type ScreenClass = ComponentType<ScreenProps> & { navigationOptions?: NavigationOptions };

/** Each screen's module by its path; evaluated when it is first asked for, not when the app starts. */
const modules = require.context('../..', true, /(Page|Viewer)\.tsx$/);

const paths = new Map(modules.keys().map((path) => [fileName(path), path]));

function fileName(path: string) {
  return path.slice(path.lastIndexOf('/') + 1, -'.tsx'.length);
}

/** The class of a screen, from the file that bears its name, if there is one. */
export function screenClass(name: string): ScreenClass | undefined {
  const path = paths.get(name);
  return path === undefined ? undefined : modules<Record<string, ScreenClass>>(path)[name];
}
