import { Platform, StatusBar } from 'react-native';
import type { StatusBarStyle } from './statusBar.types';

/** On iOS the bar has no ground of its own: the screen below it shows. */
export function setStatusBarStyle({ barStyle, translucent, backgroundColor }: StatusBarStyle) {
  StatusBar.setBarStyle(barStyle);
  if (Platform.OS === 'android') {
    StatusBar.setTranslucent(translucent);
    StatusBar.setBackgroundColor(backgroundColor);
  }
}
