import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { AuthKeyInfo } from '@orsel/generallock/records/DeviceDynamicRecord';

/** What a web page is opened with. */
export interface WebPageParams {
  /** Which page: a WEB_VIEW_TYPE. */
  type: number | `${number}`;
  /** For the pages of a device. */
  lockInfo?: CardDeviceInfoModel;

  // What some pages want besides

  /** The address of a payment. */
  url?: string;
  /** Of the phone's key that a visitor's request names. */
  keySn?: string;
  /** The task of a door's camera. */
  tid?: string;
  closeMicAndSpeaker?: boolean;
  /** Whose voice message it is. */
  userInfo?: Pick<LockUserRow, 'id' | 'userName'>;
  /** A LOCK_SERVICE_USER_BUY_TYPE. */
  flag?: number;
  headerTitle?: string;
  /** The service to buy. */
  extraData?: Partial<Pick<ServiceReminder, 'type' | 'category' | 'spec' | 'specId'>>;
  /** The text of a scanned code. */
  qrResult?: string;
  /** What a scanned code says: of a device to activate, and of one to pair with. */
  sn?: string;
  rand?: string;
  sign?: string;
  extraParams?: Readonly<Record<string, string>>;
  /** The key that is to get a user. */
  bj6AuthKeyInfo?: AuthKeyInfo;
}

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalWebviewPage: WebPageParams;
    remoteVideoWebViewPage: WebPageParams;
    wxPayWebViewPage: WebPageParams;
  }
}
