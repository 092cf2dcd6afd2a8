import { addKeyboardHeightListener } from '@platform/keyboard';
import { useEffect, useState } from 'react';

export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const stop = addKeyboardHeightListener(setHeight);
    return () => {
      stop();
      // Also runs when `Activity` hides the component, which then misses that the keyboard closes.
      setHeight(0);
    };
  }, []);
  return height;
}
