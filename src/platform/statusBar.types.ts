export interface StatusBarStyle {
  barStyle: 'light-content' | 'dark-content';
  /** The app extends behind the status bar. */
  translucent: boolean;
  backgroundColor: string;
}
