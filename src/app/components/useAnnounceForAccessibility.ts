import { announceForAccessibility } from '@platform/screenReader';
import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';

/**
 * Announces `text` on mount, and again whenever `repeatKey` changes. Does nothing while another screen covers
 * this one.
 */
export function useAnnounceForAccessibility(text: string | undefined, repeatKey = text): void {
  const navigation = useContext(NavigationContext);
  const announce = useEffectEvent(() => {
    if (text && navigation?.isFocused() !== false) {
      announceForAccessibility(text);
    }
  });
  useEffect(() => {
    if (repeatKey) {
      announce();
    }
  }, [repeatKey]);
}
