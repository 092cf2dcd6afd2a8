import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { payment } from '@orsel/foundation/constants/payment';
import { webPages } from '@orsel/foundation/constants/webPages';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { serviceKinds } from '../logic/serviceKinds';

export interface ExpiredParams {
  lockInfo: CardDeviceInfoModel;
  /** The record whose video has expired. */
  record: DeviceDynamicRecord;
  /** Rotation of the record's picture, in degrees. */
  transform?: number;
}

/** How long the cloud stores videos without a paid service. */
const FREE_DAYS = 3;
const { ROLLING_CLOUD_STORAGE } = payment.LOCK_SERVICE_TYPE;

export class CloudStorageExpiredReminderPageStore extends BasePageStore {
  readonly name = 'CloudStorageExpiredReminderPageStore';

  constructor(readonly params: ExpiredParams) {
    super();
  }

  /** Number of days for which videos are stored. */
  get spec(): number {
    return Number.parseInt(String(this.params.record.spec), 10) || FREE_DAYS;
  }

  /**
   * Number of days for which pictures are stored. Undefined for the free period, which the screen doesn't
   * mention.
   */
  get imageKeepDays(): number | undefined {
    const days = Number(this.params.record.imageKeepDays);
    return days > 0 && days !== FREE_DAYS ? days : undefined;
  }

  @actionBound onPurchaseCloudStorage() {
    const { lockInfo } = this.params;
    const storage = serviceKinds(lockInfo.featuresProfile).find(
      ({ type }) => type === ROLLING_CLOUD_STORAGE,
    );
    this.pageView.navigate('generalWebviewPage', {
      type: webPages.WEB_VIEW_TYPE.PAY_PKG_BUY,
      flag: payment.LOCK_SERVICE_USER_BUY_TYPE.BUY,
      lockInfo,
      headerTitle: storage?.typeTitle ?? strings('cloudStorageExpiredReminderPage.headerTitle'),
    });
  }
}
