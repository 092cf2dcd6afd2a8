import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { payment } from '@orsel/foundation/constants/payment';
import { webPages } from '@orsel/foundation/constants/webPages';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { renewService } from '@orsel/framework/lock/renewal';
import { Poll } from '@orsel/framework/Poll';
import { purchases } from '@orsel/purchase/logic/PayController';
import { serviceKinds } from '@orsel/purchase/logic/serviceKinds';
import { actionBound, observableRef } from 'mobx';
import { LOCK_RETRY_INTERVAL_MS } from '../store/LockStoreWithStatus';

const { BUY, RENEW } = payment.LOCK_SERVICE_USER_BUY_TYPE;

/** Reminds the user of the lock's cloud services that expire soon. */
export class ServiceReminders {
  @observableRef accessor visible: readonly ServiceReminder[];
  private readonly poll: Poll<ServiceReminder[]>;

  constructor(
    private readonly store: BasePageStore,
    private readonly lockInfo: CardDeviceInfoModel,
  ) {
    this.visible = lastKnown(lockInfo).reminders ?? [];
    this.poll = new Poll(store, {
      fetch: () => purchases().getDeviceReminder(lockInfo.deviceId),
      onSuccess: (reminders) => this.show(reminders),
      intervalMs: LOCK_RETRY_INTERVAL_MS,
      shouldStopOnSuccess: true,
    });
  }

  /** Reloads the reminders after each payment. Call when the store's screen opens. */
  listen(): void {
    this.store.addListener(EventType.EVENT_TYPE_PAY_SERVICE_PAYMENT_SUCCESSFULLY, this.load);
  }

  readonly load = (): void => {
    if (this.lockInfo.supportBuyServices) {
      this.poll.start();
    }
  };

  stop(): void {
    this.poll.stop();
  }

  titleOf(type: number): string {
    const kinds = serviceKinds(this.lockInfo.featuresProfile);
    return kinds.find((kind) => kind.type === type)?.typeTitle ?? '';
  }

  @actionBound close(reminder: ServiceReminder): void {
    // Remembers that the user has closed this reminder.
    currentUserSettings().setShowServiceReminders(reminder);
    this.show(this.visible.filter((other) => other !== reminder));
  }

  private show(reminders: readonly ServiceReminder[]) {
    this.visible = reminders;
    lastKnown(this.lockInfo).reminders = reminders;
  }

  renew(reminder: ServiceReminder): Promise<void> {
    const { category, type, spec, specId } = reminder;
    return renewService(this.store, this.lockInfo, reminder, {
      toRenewPage: () => this.toPurchasePage(RENEW, { category, type, spec, specId }),
      // If this service is no longer sold, the user can buy another one of the same type.
      toBuyPage: () => this.toPurchasePage(BUY, { type }),
    });
  }

  private toPurchasePage(
    flag: number,
    extraData: Pick<ServiceReminder, 'type'> & Partial<ServiceReminder>,
  ) {
    const { lockInfo, store } = this;
    store.pageView.navigate('generalWebviewPage', {
      type: webPages.WEB_VIEW_TYPE.PAY_PKG_SELECT_BUY_SKU,
      flag,
      lockInfo,
      headerTitle: this.titleOf(extraData.type),
      extraData,
    });
  }
}
