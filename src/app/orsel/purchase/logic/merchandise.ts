/*
 * Loads the offers for a device and the upgrades for a service, drops those without a numeric
 * price and ranks the rest by `seqId`, highest first. Device offers stay in memory until `clear`,
 * while upgrades are requested each time.
 */
import { PAYMENT_API } from '@orsel/cloud/api/PAYMENT_API';
import type { DeviceService, Merch } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

export type MerchDevice = Pick<CardDeviceInfoModel, 'devId' | 'deviceModel'>;

/** An offer that can replace an active service. */
export interface Upgrade extends Merch {
  /** Price of the upgrade, in fen. */
  updatePrice: number;
}

const byRank = (a: Merch, b: Merch) => b.seqId - a.seqId;

export class MerchCache {
  private readonly cache = new Map<string, readonly Merch[]>();

  async fetch({ devId, deviceModel }: MerchDevice): Promise<readonly Merch[]> {
    // Encoding the pair as JSON keeps combinations apart that plain joining would merge, such as
    // 'a' with 'bc' and 'ab' with 'c'.
    const cacheKey = JSON.stringify([devId, deviceModel]);
    const cached = this.cache.get(cacheKey);
    if (cached) {
      return cached;
    }
    const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS({
      devId,
      deviceModel,
    });
    // `Number.isFinite` rejects missing prices as well as NaN. `filter` returns a new array, so
    // sorting doesn't reorder the response.
    const offers = (data ?? []).filter(({ realPrice }) => Number.isFinite(realPrice)).sort(byRank);
    // The cloud may offer something later, so an empty list isn't cached.
    if (offers.length > 0) {
      this.cache.set(cacheKey, offers);
    }
    return offers;
  }

  clear(): void {
    this.cache.clear();
  }
}

export async function fetchUpgradeMerchs({
  orderId,
}: Pick<DeviceService, 'orderId'>): Promise<Upgrade[]> {
  const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_UPGRADEABLE_MERCH_SPEC({ orderId });
  const hasPrice = (merch: Merch): merch is Upgrade => Number.isFinite(merch.updatePrice);
  return (data ?? []).filter(hasPrice).sort(byRank);
}
