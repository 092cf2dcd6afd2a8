import { addKeyboardHeightListener } from '@platform/keyboard';
import { useEffect, useState } from 'react';

/** How much of the screen the phone's keyboard covers, from the lower edge. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const stop = addKeyboardHeightListener(setHeight);
    return () => {
      stop();
      // Nobody tells what is covered meanwhile that the keyboard has gone.
      setHeight(0);
    };
  }, []);
  return height;
}
