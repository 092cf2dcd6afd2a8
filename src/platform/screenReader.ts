import { AccessibilityInfo } from 'react-native';

/**
 * Has the phone's screen reader say what has come by itself, wherever the user is. What is an answer must
 * be heard to its end, also when the screen changes with it; anything else gives way to what comes next.
 */
export const announceForAccessibility = (text: string, isHighPriority = false) =>
  AccessibilityInfo.announceForAccessibilityWithOptions(text, {
    priority: isHighPriority ? 'high' : 'default',
  });
