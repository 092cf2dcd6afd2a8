import type { DeviceService, Merch } from '@orsel/cloud/api/responses/purchase';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { queued } from '@orsel/foundation/results/queued';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { observable } from 'mobx';
import { fetchUpgradeMerchs, MerchCache, type MerchDevice } from './merchandise';
import * as orders from './orders';
import { PayManager } from './PayManager';
import { PaymentPoller } from './PaymentPoller';
import { fetchActiveReminders, getServiceReminder } from './reminders';
import { disposeAvailableServiceList, fetchCurrentService } from './services';

const { EVENT_TYPE_ON_ORDERS_CHANGED: ORDERS_CHANGED } = EventType;

const resetInstance = () => PayController.setInstanceNull();

/** Sells cloud services for devices. Each `type` is a `LOCK_SERVICE_TYPE`. */
export class PayController extends BaseController {
  private readonly mPayManager = new PayManager();
  private readonly merchCache = new MerchCache();
  private readonly paymentPoller = new PaymentPoller();
  /**
   * Payments that the user has started since the app was launched, by order ID. Prevents paying twice. The
   * value is the order's device while the cloud may still confirm a payment, otherwise false.
   */
  readonly startedPayments = observable.map<string, orders.OrderDevice | false>();

  constructor() {
    super();
    onNextSignOut(resetInstance);
  }

  protected override dispose(): void {
    this.paymentPoller.stop();
  }

  // Offers

  getPurchasableMerchs(device: MerchDevice, type: number) {
    return this.run(DomainType.PAY_CONTROL_GET_PURCHASABLE_MERCHS, async () =>
      (await this.merchCache.fetch(device)).filter((merch) => merch.type === type),
    );
  }

  getRenewableMerchs(device: MerchDevice, type: number, specId: string) {
    return this.run(DomainType.PAY_CONTROL_GET_RENEWABLE_MERCHS, async () =>
      (await this.merchCache.fetch(device)).filter(
        (merch) => merch.type === type && merch.specId === specId,
      ),
    );
  }

  /** Resolves to the offers that can replace this service. */
  getUpgradeableMerchSpec(service: Pick<DeviceService, 'orderId'>) {
    return this.run(DomainType.PAY_CONTROL_GET_UPGRADEABLE_MERCHS, () =>
      fetchUpgradeMerchs(service),
    );
  }

  /** Clears the cached offers. */
  resetCacheServerMerchs(): void {
    this.merchCache.clear();
  }

  // Orders and payments

  /** Creates an unpaid order. `createOrder` starts its payment. */
  preCreateBuyOrder<Chosen extends Merch>(device: orders.OrderDevice, merch: Chosen) {
    return this.run(DomainType.PAY_CONTROL_PRE_CREATE_BUY_ORDER, () =>
      orders.preCreateOrder(device, merch),
    );
  }

  /** Creates an unpaid order for an offer that replaces `service`. */
  preCreateUpgradeOrder<Chosen extends Merch>(
    device: orders.OrderDevice,
    merch: Chosen,
    service: Pick<DeviceService, 'orderId'>,
  ) {
    return this.run(DomainType.PAY_CONTROL_PRE_CREATE_UPGRADE_ORDER, () =>
      orders.preCreateOrder(device, merch, service),
    );
  }

  /** Starts the payment of an existing order. Resolves to the parameter for `toNativePay`. */
  @queued()
  createOrder(order: orders.OrderRef) {
    return this.runAndEmit(DomainType.PAY_CONTROL_CREATE_ORDER, ORDERS_CHANGED, () =>
      orders.startPayment(order),
    );
  }

  /** Like `createOrder`, for an order whose payment was started before. */
  @queued()
  payOrderAgain(order: orders.OrderRef) {
    return this.runAndEmit(DomainType.PAY_CONTROL_PAY_ORDER_AGAIN, ORDERS_CHANGED, () =>
      orders.startPayment(order, true),
    );
  }

  /** Opens the payment app. The order may be unpaid even if this succeeds. */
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

  /** Like `getOrderStatus`, but failures have another `DomainType`. */
  getOrderStatusOnce(device: orders.OrderDevice, order: orders.OrderRef) {
    return this.run(DomainType.PAY_CONTROL_ORDER_PAY_STATUS_ONCE, () =>
      orders.fetchOrderStatus(device, order),
    );
  }

  /** True if the user may have paid for this device, but the cloud hasn't confirmed the payment yet. */
  hasUnconfirmedPayment({ deviceId }: orders.OrderDevice) {
    return this.run(DomainType.PAY_CONTROL_ORDER_PAY_STATUS_ONCE, async () => {
      const checks = [...this.startedPayments].map(async ([orderId, device]) => {
        if (!device || device.deviceId !== deviceId) {
          return false;
        }
        const { data } = await this.getOrderStatusOnce(device, { orderId });
        return !data || orders.isUnpaid(data.status);
      });
      return (await Promise.all(checks)).includes(true);
    });
  }

  /**
   * Keeps polling after the user has left the payment screen, so that other screens are notified of the
   * result.
   */
  pollOrderStatus(device: orders.OrderDevice, order: orders.OrderRef): void {
    this.paymentPoller.start(async () => {
      const { data } = await this.getOrderStatus(device, order);
      return data !== undefined && !orders.isInProgress(data.status);
    });
  }

  /** `pageIndex` starts at 0. Without a device ID, returns the orders for all devices. */
  getOrderHistory(pageIndex: number, pageSize: number, deviceId?: string) {
    return this.run(DomainType.PAY_CONTROLLER_GET_ORDER_HISTORY, () =>
      orders.getOrderHistory(pageIndex, pageSize, deviceId),
    );
  }

  // Services of a device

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

  /** All reminders that the user hasn't closed. */
  getDeviceReminder(deviceId: string) {
    return this.run(DomainType.PAY_CONTROLLER_GET_REMINDERS, () => fetchActiveReminders(deviceId));
  }

  /** Only the earliest reminder for each type of service. */
  readonly getServiceReminder = getServiceReminder;
}

export const purchases = () => PayController.getInstance();
