import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Keyboard');

export function addKeyboardListener(handler: (isShown: boolean) => void): () => void {
  return phone.addListener('change', handler);
}

/** The simulated phone uses the computer's keyboard, which covers nothing. */
export const addKeyboardHeightListener = (_onHeight: (height: number) => void) => () => undefined;

/** Listens for SMS codes that the keyboard suggests, and types them into the focused code field. */
export function autofillSmsCodes() {
  phone.addListener('code', (code) => {
    const field = document.activeElement;
    // Reads the attribute, because the property is empty in Firefox.
    if (
      field instanceof HTMLInputElement &&
      field.getAttribute('autocomplete') === 'one-time-code'
    ) {
      field.select();
      // Triggers React's `onChange`, unlike setting `value`.
      document.execCommand('insertText', false, code);
    }
  });
}

export function dismissKeyboard() {
  if (document.activeElement instanceof HTMLElement) {
    document.activeElement.blur();
  }
}
