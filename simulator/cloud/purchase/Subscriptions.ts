import type { DeviceService, ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';
import { type Clock, HOUR } from '../../world/Clock';
import { findHigherSpecs, type Spec } from './offers';

const { LOCK_SERVICE_CATEGORY, LOCK_SERVICE_ORDER_TYPE, LOCK_SERVICE_STATUS: state } = payment;

export const DAY = 24 * HOUR;
/** Reminders start this long before a service ends. */
const REMINDER_MS = 7 * DAY;

export interface Subscription {
  readonly orderId: string;
  readonly spec: Spec;
  readonly begin: number;
  readonly end: number;
  readonly lifeLong?: boolean;
  /** A `LOCK_SERVICE_ORDER_TYPE`. Default: bought by the user. */
  readonly orderType?: number;
  /** True after an upgrade. */
  isReplaced?: boolean;
}

/** Past, current and future cloud services of the devices. */
export class Subscriptions {
  private readonly all = new Map<string, readonly Subscription[]>();

  constructor(private readonly clock: Clock) {}

  list(deviceId: string): readonly Subscription[] {
    return this.all.get(deviceId) ?? [];
  }

  add(deviceId: string, ...subscriptions: readonly Subscription[]) {
    this.all.set(deviceId, [...this.list(deviceId), ...subscriptions]);
  }

  /** A new service starts when the last one of its type ends. */
  earliestBegin(deviceId: string, type: number): number {
    const ends = this.list(deviceId)
      .filter((subscription) => subscription.spec.type === type && !subscription.isReplaced)
      .map(({ end }) => end);
    return Math.max(this.clock.now(), ...ends);
  }

  services(deviceId: string): DeviceService[] {
    return this.list(deviceId).map((subscription) => {
      const { spec, orderId, begin, end, lifeLong, orderType } = subscription;
      const status = this.stateOf(subscription);
      return {
        ...describeSpec(spec),
        orderId,
        specName: spec.specName,
        period: Math.round((end - begin) / DAY),
        status,
        begin,
        end,
        lifeLong: Number(lifeLong ?? false),
        updatable: status === state.IN_EFFECT && findHigherSpecs(spec).length > 0,
        orderType: orderType ?? LOCK_SERVICE_ORDER_TYPE.USER_BUY,
        firstReminderTime: end - REMINDER_MS,
      };
    });
  }

  /** Reminders for services that end soon and haven't been renewed. */
  reminders(deviceId: string): ServiceReminder[] {
    const now = this.clock.now();
    return this.list(deviceId)
      .filter(
        (subscription) =>
          this.stateOf(subscription) === state.IN_EFFECT &&
          !subscription.lifeLong &&
          now >= subscription.end - REMINDER_MS &&
          this.earliestBegin(deviceId, subscription.spec.type) === subscription.end,
      )
      .map(({ spec, orderId, end }) => ({
        ...describeSpec(spec),
        orderId,
        begin: end - REMINDER_MS,
      }));
  }

  private stateOf({ begin, end, lifeLong, isReplaced }: Subscription): number {
    const now = this.clock.now();
    if (isReplaced) {
      return state.HAD_UPGRADE;
    }
    if (begin > now) {
      return state.PENDING_EFFECT;
    }
    return lifeLong || end > now ? state.IN_EFFECT : state.HAS_EXPIRED;
  }
}

const describeSpec = ({ type, spec, specId }: Spec) => ({
  type,
  spec,
  specId,
  category: LOCK_SERVICE_CATEGORY.SINGLE_PURCHASE,
});
