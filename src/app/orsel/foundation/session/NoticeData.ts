/** Payload of a notification that the user tapped. */
export interface NoticeData {
  /** A number, possibly as a string. */
  type?: number | string;
  /** Depends on `type`. Often JSON. */
  data?: string;
  deviceId?: string;
  text?: string;
}
