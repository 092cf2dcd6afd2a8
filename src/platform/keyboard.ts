import { Keyboard, type KeyboardEvent, Platform } from 'react-native';
import { device } from './device';

/** Tells when the phone's keyboard has come up or gone. */
export function addKeyboardListener(handler: (shown: boolean) => void): () => void {
  const shown = Keyboard.addListener('keyboardDidShow', () => handler(true));
  const hidden = Keyboard.addListener('keyboardDidHide', () => handler(false));
  return () => {
    shown.remove();
    hidden.remove();
  };
}

/**
 * Tells how much of the app the keyboard covers from the lower edge, and 0 once it has gone. Android lays
 * it over an app that reaches under the phone's bars, as ours does, and tells its height above the lower
 * one.
 */
export function addKeyboardHeightListener(onHeight: (height: number) => void): () => void {
  const isAndroid = Platform.OS === 'android';
  const coming = ({ endCoordinates }: KeyboardEvent) =>
    onHeight(endCoordinates.height + (isAndroid ? device.insets.bottom : 0));
  const shown = Keyboard.addListener(isAndroid ? 'keyboardDidShow' : 'keyboardWillShow', coming);
  const hidden = Keyboard.addListener(isAndroid ? 'keyboardDidHide' : 'keyboardWillHide', () =>
    onHeight(0),
  );
  return () => {
    shown.remove();
    hidden.remove();
  };
}

export function dismissKeyboard() {
  Keyboard.dismiss();
}
