import type { Merch } from '@orsel/cloud/api/responses/purchase';
import { findHigherSpecs, type Spec, toMerch } from './offers';
import { DAY, type Subscription } from './Subscriptions';

/** Upgrades for the remaining time of a service. The value of the old service is deducted from the price. */
export function listUpgrades({ spec: currentSpec, end }: Subscription, now: number): Merch[] {
  const months = Math.max(0, end - now) / (30 * DAY);
  const priceUntilEnd = ({ price }: Spec) => Math.round(price * months);
  return findHigherSpecs(currentSpec).map((spec) => ({
    ...toMerch(spec),
    seqId: spec.spec,
    realPrice: priceUntilEnd(spec),
    updatePrice: priceUntilEnd(spec) - priceUntilEnd(currentSpec),
    deduct: priceUntilEnd(currentSpec),
  }));
}
