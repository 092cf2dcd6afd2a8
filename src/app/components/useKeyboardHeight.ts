import { followKeyboard } from '@platform/keyboard';
import { useEffect, useState } from 'react';

/** How much of the screen the phone's keyboard covers, from the lower edge. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => followKeyboard(setHeight), []);
  return height;
}
