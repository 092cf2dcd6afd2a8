/*
 * Loads the upgrades available for one service and orders the selected one. The selection itself
 * comes from the base class. A successful order leads to the payment page, while a failure goes to
 * `warnOfUnconfirmedOrder`.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Loadable } from '@orsel/framework/Loadable';
import { actionBound } from 'mobx';
import { warnOfUnconfirmedOrder } from '../../buy/warnOfUnconfirmedOrder';
import type { Upgrade } from '../../logic/merchandise';
import { purchases } from '../../logic/PayController';
import type { Service } from '../../logic/services';
import { OffersStore } from '../../OffersStore';

export interface UpgradeParams {
  deviceInfo: CardDeviceInfoModel;
  /** Name of the service type. */
  headerTitle?: string;
  /** The service to upgrade. */
  extraData: { fromMerch: Service };
}

export class SelectUpgradeSKUPageStore extends OffersStore<Upgrade> {
  readonly name = 'SelectUpgradeSKUPageStore';

  /**
   * The callback reads `params` when it runs, not when the field is initialized.
   */
  readonly merchs = new Loadable<readonly Upgrade[]>(this, () =>
    purchases().getUpgradeableMerchSpec(this.params.extraData.fromMerch),
  );

  constructor(readonly params: UpgradeParams) {
    // If `extraData` is missing despite its type, the base class closes the screen.
    super(params.deviceInfo, params.extraData?.fromMerch);
  }

  /** Orders the selected upgrade, and opens its payment. */
  @actionBound async preCreateUpgradeOrder() {
    const { deviceInfo, extraData } = this.params;
    // Without a selection there is nothing to order, so no request is sent and no loading
    // indicator appears.
    if (!this.selected) {
      return;
    }
    // Wraps the whole request, so the indicator covers the time until it settles.
    await this.showLoadingWhile(
      this.request(
        purchases().preCreateUpgradeOrder(deviceInfo, this.selected, extraData.fromMerch),
        {
          // `isUpgrade` comes last so that nothing in `order` can replace it.
          onSuccess: (order) => this.openPaymentPage({ deviceInfo, ...order, isUpgrade: true }),
          onFailure: (failure) => warnOfUnconfirmedOrder(this, failure, deviceInfo),
        },
      ),
    );
  }
}
