import type { StatusBarStyle } from '@platform/statusBar.types';

const defaultStyle: StatusBarStyle = {
  barStyle: 'dark-content',
  translucent: false,
  backgroundColor: '#fff',
};
const styleByScreen = new WeakMap<object, StatusBarStyle>();

/**
 * Class decorator that changes the status bar while the screen is focused:
 *
 *     @setStatusBar({ barStyle: 'light-content', backgroundColor: '#000' })
 *
 * iOS uses only `barStyle`.
 */
export function setStatusBar(options: Partial<StatusBarStyle>) {
  return (screen: object, _context?: ClassDecoratorContext): void => {
    styleByScreen.set(screen, { ...defaultStyle, ...options });
  };
}

export const statusBarOf = (screen: object): StatusBarStyle =>
  styleByScreen.get(screen) ?? defaultStyle;
