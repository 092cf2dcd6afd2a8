/** What the native part hands the app when it starts it. */
export interface LaunchProperties {
  /** The push whose tap started the app, as JSON text. */
  noticeData?: string;
}
