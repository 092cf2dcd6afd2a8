import { AccessibilityInfo } from 'react-native';

let isReduced: boolean | undefined;

/**
 * Whether the phone is set to show less motion. The phone answers in its own time: until then the app
 * moves as usual.
 */
export function isMotionReduced(): boolean {
  if (isReduced === undefined) {
    isReduced = false;
    const take = (answer: boolean) => {
      isReduced = answer;
    };
    AccessibilityInfo.addEventListener('reduceMotionChanged', take);
    AccessibilityInfo.isReduceMotionEnabled().then(take);
  }
  return isReduced;
}
