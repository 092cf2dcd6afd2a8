import type { Merch } from '@orsel/cloud/api/responses/purchase';
import { findHigherSpecs, type Spec, toMerch } from './offers';
import { DAY, type Subscription } from './Subscriptions';

/** What can take the place of a service for the time that it has left, and counts towards that. */
export function listUpgrades({ spec: former, end }: Subscription, now: number): Merch[] {
  const months = Math.max(0, end - now) / (30 * DAY);
  const worth = ({ price }: Spec) => Math.round(price * months);
  return findHigherSpecs(former).map((spec) => ({
    ...toMerch(spec),
    seqId: spec.spec,
    realPrice: worth(spec),
    updatePrice: worth(spec) - worth(former),
    deduct: worth(former),
  }));
}
