import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Loaded } from '@orsel/framework/Loadable';
import { actionBound } from 'mobx';
import { tellOfLostAnswer } from '../../buy/warnOfUnconfirmedOrder';
import type { Upgrade } from '../../logic/merchandise';
import { purchases } from '../../logic/PayController';
import type { Service } from '../../logic/services';
import { OffersStore } from '../../OffersStore';

export interface UpgradeParams {
  deviceInfo: CardDeviceInfoModel;
  /** What the kind of service is called. */
  headerTitle?: string;
  /** The service that is to make room for a greater one. */
  extraData: { fromMerch: Service };
}

export class SelectUpgradeSKUPageStore extends OffersStore<Upgrade> {
  readonly name = 'SelectUpgradeSKUPageStore';

  readonly merchs = new Loaded<readonly Upgrade[]>(this, () =>
    purchases().getUpgradeableMerchSpec(this.params.extraData.fromMerch),
  );

  constructor(readonly params: UpgradeParams) {
    super(params.deviceInfo, params.extraData?.fromMerch);
  }

  @actionBound async preCreateUpgradeOrder() {
    const { deviceInfo, extraData } = this.params;
    if (!this.selected) {
      return;
    }
    await this.whileLoading(
      this.request(
        purchases().preCreateUpgradeOrder(deviceInfo, this.selected, extraData.fromMerch),
        {
          take: (order) => this.toPayment({ deviceInfo, ...order, isUpgrade: true }),
          onFailure: (failure) => tellOfLostAnswer(this, failure, deviceInfo),
        },
      ),
    );
  }
}
