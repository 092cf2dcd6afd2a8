export interface LoadingOptions {
  /** Milliseconds before the indicator shows, so that it doesn't flash for fast responses. */
  delay?: number;
  /**
   * Default: "Loading", or an error while the phone is offline. Set this for nearby devices, which need no
   * network.
   */
  message?: string;
  /**
   * True for changes that can't be undone once they are sent. The indicator's button then says "Don't wait"
   * instead of "Cancel".
   */
  isUncancellable?: boolean;
  /** Shows the indicator on whichever screen is open, e.g. after a tap on a notification. */
  isShownOnAnyScreen?: boolean;
  /** Called when the user stops waiting, e.g. to close a screen that is useless without the data. */
  onDismiss?: () => void;
}
