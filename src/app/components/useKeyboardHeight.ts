import { addKeyboardHeightListener } from '@platform/keyboard';
import { useEffect, useState } from 'react';

/** Returns the height of the visible keyboard, or 0. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const stop = addKeyboardHeightListener(setHeight);
    return () => {
      stop();
      // React also runs this when it hides the component. A hidden component isn't notified when the keyboard
      // closes.
      setHeight(0);
    };
  }, []);
  return height;
}
