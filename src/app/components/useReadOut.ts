import { readOut } from '@platform/screenReader';
import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';

/**
 * Has the screen reader say a text when it comes into view, and again whenever it has changed. A screen
 * with another one above it says nothing.
 */
export function useReadOut(text: string | undefined): void {
  const navigation = useContext(NavigationContext);
  const read = useEffectEvent((words: string) => {
    if (navigation?.isFocused() !== false) {
      readOut(words);
    }
  });
  useEffect(() => {
    if (text) {
      read(text);
    }
  }, [text]);
}
