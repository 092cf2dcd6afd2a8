import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Keyboard');

/** Tells when the phone's keyboard has come up or gone. */
export function addKeyboardListener(handler: (shown: boolean) => void): () => void {
  return phone.addListener('change', handler);
}

/** The simulated phone's keyboard is that of the computer, and covers nothing. */
export const addKeyboardHeightListener = (_onHeight: (height: number) => void) => () => undefined;

/** Types the codes that the keyboard offers, where one is asked for. */
export function autofillSmsCodes() {
  phone.addListener('code', (code) => {
    const field = document.activeElement;
    if (field instanceof HTMLInputElement && field.autocomplete === 'one-time-code') {
      field.select();
      // The one way by which React hears of it as of any typing.
      document.execCommand('insertText', false, code);
    }
  });
}

export function dismissKeyboard() {
  if (document.activeElement instanceof HTMLElement) {
    document.activeElement.blur();
  }
}
