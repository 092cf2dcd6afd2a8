import type { StatusBarStyle } from '@platform/statusBar.types';

const usual: StatusBarStyle = {
  barStyle: 'dark-content',
  translucent: false,
  backgroundColor: '#fff',
};
const styles = new WeakMap<object, StatusBarStyle>();

/**
 * Class decorator that changes the status bar while the screen is focused:
 *
 *     @setStatusBar({ barStyle: 'light-content', backgroundColor: '#000' })
 *
 * iOS uses only `barStyle`.
 */
export function setStatusBar(options: Partial<StatusBarStyle>) {
  return (screen: object, _context?: ClassDecoratorContext): void => {
    styles.set(screen, { ...usual, ...options });
  };
}

export const statusBarOf = (screen: object): StatusBarStyle => styles.get(screen) ?? usual;
