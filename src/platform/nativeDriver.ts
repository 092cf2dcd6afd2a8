/** For `Animated`: runs animations on the phone's UI thread. Browsers don't support it. */
export const hasNativeDriver = true;
