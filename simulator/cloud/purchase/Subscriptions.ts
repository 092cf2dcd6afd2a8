import type { DeviceService, ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';
import { type Clock, HOUR } from '../../world/Clock';
import { findHigherSpecs, type Spec } from './offers';

const { LOCK_SERVICE_CATEGORY, LOCK_SERVICE_ORDER_TYPE, LOCK_SERVICE_STATUS: state } = payment;

export const DAY = 24 * HOUR;
/** So long before its end a service begins to remind of it. */
const REMINDER_MS = 7 * DAY;

export interface Subscription {
  /** The order that brought it. */
  readonly orderId: string;
  readonly spec: Spec;
  readonly begin: number;
  readonly end: number;
  readonly lifeLong?: boolean;
  /** An ORDER_TYPE; the owner has bought it unless this says otherwise. */
  readonly orderType?: number;
  /** A greater one has taken its place. */
  isReplaced?: boolean;
}

/** The services that the devices have, had and will have. */
export class Subscriptions {
  private readonly all = new Map<string, readonly Subscription[]>();

  constructor(private readonly clock: Clock) {}

  list(deviceId: string): readonly Subscription[] {
    return this.all.get(deviceId) ?? [];
  }

  add(deviceId: string, ...more: readonly Subscription[]) {
    this.all.set(deviceId, [...this.list(deviceId), ...more]);
  }

  /** From when on the device has nothing of this kind yet. */
  earliestBegin(deviceId: string, type: number): number {
    const ends = this.list(deviceId)
      .filter((one) => one.spec.type === type && !one.isReplaced)
      .map(({ end }) => end);
    return Math.max(this.clock.now(), ...ends);
  }

  /** As the app hears of them. */
  services(deviceId: string): DeviceService[] {
    return this.list(deviceId).map((one) => {
      const { spec, orderId, begin, end, lifeLong, orderType } = one;
      const status = this.stateOf(one);
      return {
        ...kindOf(spec),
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

  /** One for each service that is about to end and has no other after it. */
  reminders(deviceId: string): ServiceReminder[] {
    const now = this.clock.now();
    return this.list(deviceId)
      .filter(
        (one) =>
          this.stateOf(one) === state.IN_EFFECT &&
          !one.lifeLong &&
          now >= one.end - REMINDER_MS &&
          this.earliestBegin(deviceId, one.spec.type) === one.end,
      )
      .map(({ spec, orderId, end }) => ({ ...kindOf(spec), orderId, begin: end - REMINDER_MS }));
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

const kindOf = ({ type, spec, specId }: Spec) => ({
  type,
  spec,
  specId,
  category: LOCK_SERVICE_CATEGORY.SINGLE_PURCHASE,
});
