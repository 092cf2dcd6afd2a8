import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { AuthKeyInfo } from '@orsel/generallock/records/DeviceDynamicRecord';

/** Route parameters of the web pages. */
export interface WebPageParams {
  /** A `WEB_VIEW_TYPE`. */
  type: number | `${number}`;
  /** For the pages of a device. */
  lockInfo?: CardDeviceInfoModel;

  // Only for some pages

  /** URL of the payment. */
  url?: string;
  /** Serial number of this phone's key, for the call with a visitor. */
  keySn?: string;
  /** ID of the monitoring session. */
  tid?: string;
  /** True if monitoring starts with the microphone and the loudspeaker off. */
  closeMicAndSpeaker?: boolean;
  /** The lock user who gets the voice message. */
  userInfo?: Pick<LockUserRow, 'id' | 'userName'>;
  /** Whether the user renews, buys or upgrades a service: a `LOCK_SERVICE_USER_BUY_TYPE`. */
  flag?: number;
  /** Title of the purchase page: the name of the service. */
  headerTitle?: string;
  /** The service to buy. */
  extraData?: Partial<Pick<ServiceReminder, 'type' | 'category' | 'spec' | 'specId'>>;
  /** Text of a scanned QR code. */
  qrResult?: string;
  /** From a scanned QR code: `sn`, `rand` and `sign` to activate a device, `extraParams` to pair with one. */
  sn?: string;
  rand?: string;
  sign?: string;
  extraParams?: Readonly<Record<string, string>>;
  /** The building key of a BJ6 lock, such as a room card, that the page assigns to a user. */
  bj6AuthKeyInfo?: AuthKeyInfo;
}

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalWebviewPage: WebPageParams;
    remoteVideoWebViewPage: WebPageParams;
    wxPayWebViewPage: WebPageParams;
  }
}
