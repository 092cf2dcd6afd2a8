import { Keyboard, type KeyboardEvent, Platform } from 'react-native';
import { device } from './device';

/** Calls `handler` when the phone's keyboard has appeared or disappeared. */
export function addKeyboardListener(handler: (shown: boolean) => void): () => void {
  const shown = Keyboard.addListener('keyboardDidShow', () => handler(true));
  const hidden = Keyboard.addListener('keyboardDidHide', () => handler(false));
  return () => {
    shown.remove();
    hidden.remove();
  };
}

/**
 * Reports how much of the app the keyboard covers, or 0 when it disappears. On Android the app extends behind
 * the navigation bar, but the reported keyboard height starts above it.
 */
export function addKeyboardHeightListener(onHeight: (height: number) => void): () => void {
  const isAndroid = Platform.OS === 'android';
  const handleShow = ({ endCoordinates }: KeyboardEvent) =>
    onHeight(endCoordinates.height + (isAndroid ? device.insets.bottom : 0));
  const shown = Keyboard.addListener(
    isAndroid ? 'keyboardDidShow' : 'keyboardWillShow',
    handleShow,
  );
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
