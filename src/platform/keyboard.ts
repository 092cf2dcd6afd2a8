import { Keyboard, type KeyboardEvent, Platform } from 'react-native';
import { device } from './device';

export function addKeyboardListener(handler: (isShown: boolean) => void): () => void {
  const showSubscription = Keyboard.addListener('keyboardDidShow', () => handler(true));
  const hideSubscription = Keyboard.addListener('keyboardDidHide', () => handler(false));
  return () => {
    showSubscription.remove();
    hideSubscription.remove();
  };
}

/**
 * Reports how much of the app the keyboard covers, or 0 when it disappears. Android's keyboard height doesn't
 * include the navigation bar. The app extends behind this bar, so the bar's height is added.
 */
export function addKeyboardHeightListener(onHeight: (height: number) => void): () => void {
  const isAndroid = Platform.OS === 'android';
  const handleShow = ({ endCoordinates }: KeyboardEvent) =>
    onHeight(endCoordinates.height + (isAndroid ? device.insets.bottom : 0));
  const showSubscription = Keyboard.addListener(
    isAndroid ? 'keyboardDidShow' : 'keyboardWillShow',
    handleShow,
  );
  const hideSubscription = Keyboard.addListener(
    isAndroid ? 'keyboardDidHide' : 'keyboardWillHide',
    () => onHeight(0),
  );
  return () => {
    showSubscription.remove();
    hideSubscription.remove();
  };
}

export function dismissKeyboard() {
  Keyboard.dismiss();
}
