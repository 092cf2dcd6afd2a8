/** A browser has no launch screen. */
export function hideLaunchScreen() {}
