export interface LoadingOptions {
  /** Milliseconds before the indicator shows, so that quick answers show nothing. */
  delay?: number;
  /** What the user reads meanwhile, also without a network: a device nearby needs none. */
  message?: string;
  /** Nothing calls back what has gone out: they may only stop waiting for it. */
  isUncancellable?: boolean;
  /** The user may have pressed a notification for it, while another screen was open. */
  isShownOnAnyScreen?: boolean;
  /** Where a screen is of no use without what it waits for: the user has given that up. */
  onDismiss?: () => void;
}
