import { Keyboard } from 'react-native';

/** Tells when the phone's keyboard has come up or gone. */
export function addKeyboardListener(handler: (shown: boolean) => void): () => void {
  const shown = Keyboard.addListener('keyboardDidShow', () => handler(true));
  const hidden = Keyboard.addListener('keyboardDidHide', () => handler(false));
  return () => {
    shown.remove();
    hidden.remove();
  };
}

export function dismissKeyboard() {
  Keyboard.dismiss();
}
