import { Platform, StatusBar } from 'react-native';
import type { StatusBarStyle } from './statusBar.types';

/** On iOS the status bar is always transparent. */
export function setStatusBarStyle({ barStyle, translucent, backgroundColor }: StatusBarStyle) {
  StatusBar.setBarStyle(barStyle);
  if (Platform.OS === 'android') {
    StatusBar.setTranslucent(translucent);
    StatusBar.setBackgroundColor(backgroundColor);
  }
}
