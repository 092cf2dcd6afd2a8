import { announceForAccessibility } from '@platform/screenReader';
import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';

/**
 * Has the screen reader say a text when it comes into view, and again whenever it has changed: or only when
 * `subject`, a part of it, has. A screen with another one above it says nothing.
 */
export function useAnnounceForAccessibility(text: string | undefined, repeatKey = text): void {
  const navigation = useContext(NavigationContext);
  const read = useEffectEvent(() => {
    if (text && navigation?.isFocused() !== false) {
      announceForAccessibility(text);
    }
  });
  useEffect(() => {
    if (repeatKey) {
      read();
    }
  }, [repeatKey]);
}
