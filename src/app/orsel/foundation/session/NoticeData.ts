/** What came with a notification that the user tapped. */
export interface NoticeData {
  /** A number, or its digits as text. */
  type?: number | string;
  /** Depends on the type; often JSON text. */
  data?: string;
  deviceId?: string;
  text?: string;
}
