export interface LoadingOptions {
  /** Milliseconds before the indicator shows, so that quick answers show nothing. */
  delay?: number;
  message?: string;
}
