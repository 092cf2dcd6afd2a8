import { AccessibilityInfo } from 'react-native';

let isReduced: boolean | undefined;

/**
 * True if "reduce motion" is on in the phone's settings. The first calls return false, because reading the
 * setting is asynchronous.
 */
export function isMotionReduced(): boolean {
  if (isReduced === undefined) {
    isReduced = false;
    const update = (value: boolean) => {
      isReduced = value;
    };
    AccessibilityInfo.addEventListener('reduceMotionChanged', update);
    AccessibilityInfo.isReduceMotionEnabled().then(update);
  }
  return isReduced;
}
