import { Platform, StatusBar } from 'react-native';
import type { StatusBarStyle } from './statusBar.types';

/** Only Android's bar can be styled so; on iOS each screen's own header decides. */
export function setStatusBarStyle({ barStyle, translucent, backgroundColor }: StatusBarStyle) {
  if (Platform.OS === 'android') {
    StatusBar.setBarStyle(barStyle);
    StatusBar.setTranslucent(translucent);
    StatusBar.setBackgroundColor(backgroundColor);
  }
}
