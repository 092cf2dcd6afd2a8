/*
 * Keeps a focus flag that starts as false and calls handlers when it flips, so a repeated focus,
 * or a blur before the first focus, reaches nobody.
 */
import type { FocusEvent } from '../routes';

/** Notifies a screen when it gains or loses focus, once per change. */
export class FocusEvents {
  private readonly handlers = new Set<readonly [event: FocusEvent, handler: () => void]>();
  private isFocused = false;

  addListener = (event: FocusEvent, handler: () => void): (() => void) => {
    // A new tuple for each call, so a handler added twice has two entries, and each returned
    // function removes its own.
    const entry = [event, handler] as const;
    this.handlers.add(entry);
    return () => this.handlers.delete(entry);
  };

  focus = () => this.change(true, 'didFocus');
  blur = () => this.change(false, 'didBlur');

  private change(isFocused: boolean, event: FocusEvent) {
    if (this.isFocused === isFocused) {
      return;
    }
    this.isFocused = isFocused;
    for (const [name, handler] of this.handlers) {
      if (name === event) {
        handler();
      }
    }
  }
}
