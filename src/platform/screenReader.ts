import { AccessibilityInfo } from 'react-native';

/**
 * Makes the screen reader announce `text`. With high priority, neither a screen change nor the next
 * announcement interrupts it.
 */
export const announceForAccessibility = (text: string, isHighPriority = false) =>
  AccessibilityInfo.announceForAccessibilityWithOptions(text, {
    priority: isHighPriority ? 'high' : 'default',
  });
