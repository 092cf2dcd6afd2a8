export interface StatusBarStyle {
  barStyle: 'light-content' | 'dark-content';
  /** The app is drawn under the bar. */
  translucent: boolean;
  backgroundColor: string;
}
