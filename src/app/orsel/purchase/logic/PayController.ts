import type { DeviceService, Merch } from '@orsel/cloud/api/responses/purchase';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { queued } from '@orsel/foundation/results/queued';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { observable } from 'mobx';
import { fetchUpgradeMerchs, MerchCache, type MerchDevice } from './merchandise';
import * as orders from './orders';
import { PayManager } from './PayManager';
import { PaymentPoller } from './PaymentPoller';
import { fetchActiveReminders, getServiceReminder } from './reminders';
import { disposeAvailableServiceList, fetchCurrentService } from './services';

const { EVENT_TYPE_ON_ORDERS_CHANGED: ORDERS } = EventType;

const resetInstance = () => PayController.setInstanceNull();

/** The cloud services that a device can be given for a price. A `type` is a LOCK_SERVICE_TYPE. */
export class PayController extends BaseController {
  private readonly mPayManager = new PayManager();
  private readonly merchCache = new MerchCache();
  private readonly paymentPoller = new PaymentPoller();
  /**
   * Whether an order, by its id, may be paid though the cloud has not heard of it, and for which device:
   * nobody is to pay it twice. Nothing is known of payments that were begun before the app was started.
   */
  readonly unconfirmedPayments = observable.map<string, orders.OrderDevice | false>();

  constructor() {
    super();
    onSignOut(resetInstance);
  }

  protected override dispose(): void {
    this.paymentPoller.stop();
  }

  // What can be had

  getPurchasableMerchs(device: MerchDevice, type: number) {
    return this.run(DomainType.PAY_CONTROL_GET_PURCHASABLE_MERCHS, async () =>
      (await this.merchCache.fetch(device)).filter((merch) => merch.type === type),
    );
  }

  /** Empty when the same service can't be had any more. */
  getRenewableMerchs(device: MerchDevice, type: number, specId: string) {
    return this.run(DomainType.PAY_CONTROL_GET_RENEWABLE_MERCHS, async () =>
      (await this.merchCache.fetch(device)).filter(
        (merch) => merch.type === type && merch.specId === specId,
      ),
    );
  }

  getUpgradeableMerchSpec(service: Pick<DeviceService, 'orderId'>) {
    return this.run(DomainType.PAY_CONTROL_GET_UPGRADEABLE_MERCHS, () =>
      fetchUpgradeMerchs(service),
    );
  }

  /** The next question for merchandise goes to the cloud. */
  resetCacheServerMerchs(): void {
    this.merchCache.clear();
  }

  // Ordering and paying

  preCreateBuyOrder<Chosen extends Merch>(device: orders.OrderDevice, merch: Chosen) {
    return this.run(DomainType.PAY_CONTROL_PRE_CREATE_BUY_ORDER, () =>
      orders.preCreateOrder(device, merch),
    );
  }

  preCreateUpgradeOrder<Chosen extends Merch>(
    device: orders.OrderDevice,
    merch: Chosen,
    service: Pick<DeviceService, 'orderId'>,
  ) {
    return this.run(DomainType.PAY_CONTROL_PRE_CREATE_UPGRADE_ORDER, () =>
      orders.preCreateOrder(device, merch, service),
    );
  }

  /** Gives what `toNativePay` wants. */
  @queued()
  createOrder(order: orders.OrderRef) {
    return this.runAndEmit(DomainType.PAY_CONTROL_CREATE_ORDER, ORDERS, () =>
      orders.fetchOrderString(order),
    );
  }

  /** The same for an order whose first payment came to nothing. */
  @queued()
  payOrderAgain(order: orders.OrderRef) {
    return this.runAndEmit(DomainType.PAY_CONTROL_PAY_ORDER_AGAIN, ORDERS, () =>
      orders.fetchOrderString(order, true),
    );
  }

  /** Hands an order to the phone's payment app. That this has ended says nothing of the payment. */
  toNativePay(orderString: string) {
    return this.run(DomainType.PAY_CONTROL_TO_NATIVE_PAY_PAGE, () =>
      this.mPayManager.pay(orderString),
    );
  }

  getOrderStatus(device: orders.OrderDevice, order: orders.OrderRef) {
    return this.run(DomainType.PAY_CONTROL_ORDER_PAY_STATUS, () =>
      orders.fetchOrderStatus(device, order),
    );
  }

  /** The same for who is about to pay: somebody may have paid the order meanwhile. */
  getOrderStatusOnce(device: orders.OrderDevice, order: orders.OrderRef) {
    return this.run(DomainType.PAY_CONTROL_ORDER_PAY_STATUS_ONCE, () =>
      orders.fetchOrderStatus(device, order),
    );
  }

  /** Whether an order for this device may be paid, as far as anybody can tell now. */
  hasUnconfirmedPayment({ deviceId }: orders.OrderDevice) {
    return this.run(DomainType.PAY_CONTROL_ORDER_PAY_STATUS_ONCE, async () => {
      const looks = [...this.unconfirmedPayments].map(async ([orderId, device]) => {
        if (!device || device.deviceId !== deviceId) {
          return false;
        }
        const { data } = await this.getOrderStatusOnce(device, { orderId });
        return !data || orders.isUnpaid(data.status);
      });
      return (await Promise.all(looks)).includes(true);
    });
  }

  /** For who has begun to pay, and goes before that is over: the others hear of its end all the same. */
  pollOrderStatus(device: orders.OrderDevice, order: orders.OrderRef): void {
    this.paymentPoller.start(async () => {
      const { data } = await this.getOrderStatus(device, order);
      return data !== undefined && !orders.isInProgress(data.status);
    });
  }

  /** Pages count from 0. Without a device, the orders for all of them. */
  getOrderHistory(pageIndex: number, pageSize: number, deviceId?: string) {
    return this.run(DomainType.PAY_CONTROLLER_GET_ORDER_HISTORY, () =>
      orders.getOrderHistory(pageIndex, pageSize, deviceId),
    );
  }

  // What a device has

  getCurrentDeviceAvailableServiceList(deviceId: string) {
    return this.run(DomainType.PAY_CONTROLLER_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST, () =>
      disposeAvailableServiceList(deviceId),
    );
  }

  getCurrentDeviceInEffectService(deviceId: string, type: number) {
    return this.run(DomainType.PAY_CONTROLLER_GET_CURRENT_DEVICE_IN_EFFECT_SERVICE, () =>
      fetchCurrentService(deviceId, type),
    );
  }

  /** The reminders that the user has not closed. */
  getDeviceReminder(deviceId: string) {
    return this.run(DomainType.PAY_CONTROLLER_GET_REMINDERS, () => fetchActiveReminders(deviceId));
  }

  readonly getServiceReminder = getServiceReminder;
}

export const purchases = () => PayController.getInstance();
