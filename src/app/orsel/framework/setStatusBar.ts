import type { StatusBarStyle } from '@platform/statusBar.types';

const usual: StatusBarStyle = {
  barStyle: 'dark-content',
  translucent: false,
  backgroundColor: '#fff',
};
const styles = new WeakMap<object, StatusBarStyle>();

/**
 * Decorates a screen class whose status bar is to look unlike the others' whenever the screen comes to
 * the front: `@setStatusBar({ barStyle: 'light-content', backgroundColor: '#000' })`. On iOS only the
 * colour of its signs counts.
 */
export function setStatusBar(options: Partial<StatusBarStyle>) {
  return (screen: object, _context?: ClassDecoratorContext): void => {
    styles.set(screen, { ...usual, ...options });
  };
}

export const statusBarOf = (screen: object): StatusBarStyle => styles.get(screen) ?? usual;
