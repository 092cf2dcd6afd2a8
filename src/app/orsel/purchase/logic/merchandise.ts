import { PAYMENT_API } from '@orsel/cloud/api/PAYMENT_API';
import type { DeviceService, Merch } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

/** What the cloud has to know of a device to say what it can be given. */
export type MerchDevice = Pick<CardDeviceInfoModel, 'devId' | 'deviceModel'>;

/** An offer that can replace a running service. */
export interface Upgrade extends Merch {
  updatePrice: number;
}

const byRank = (one: Merch, other: Merch) => other.seqId - one.seqId;

/** What the cloud sells for each device, as long as nobody has reason to ask anew. */
export class MerchCache {
  private readonly cache = new Map<string, readonly Merch[]>();

  async fetch({ devId, deviceModel }: MerchDevice): Promise<readonly Merch[]> {
    const device = JSON.stringify([devId, deviceModel]);
    const known = this.cache.get(device);
    if (known) {
      return known;
    }
    const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS({
      devId,
      deviceModel,
    });
    // What has no price can't be sold.
    const sold = (data ?? []).filter(({ realPrice }) => Number.isFinite(realPrice)).sort(byRank);
    if (sold.length > 0) {
      this.cache.set(device, sold);
    }
    return sold;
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
