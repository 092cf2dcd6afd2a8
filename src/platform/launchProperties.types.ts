/** Passed by the native part when it starts the app. */
export interface LaunchProperties {
  /** JSON of the push notification that the user tapped to start the app. */
  noticeData?: string;
}
