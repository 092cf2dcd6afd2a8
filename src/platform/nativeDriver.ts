/** For `Animated`: the phone runs animations beside the app's own thread. */
export const useNativeDriver = true;
