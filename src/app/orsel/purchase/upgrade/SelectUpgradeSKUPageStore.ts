/*
 * Offers the upgrades for a service the user already has and orders the selected one. The list is
 * loaded from the purchase controller for `fromMerch`, and the same service goes along when the
 * order is created. A successful order leads on to the payment page.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Loaded } from '@orsel/framework/Loaded';
import { tellOfLostAnswer } from '../buy/lostAnswer';
import type { Upgrade } from '../logic/merchandise';
import { PayController } from '../logic/PayController';
import type { Service } from '../logic/services';
import { OffersStore } from '../OffersStore';

export interface UpgradeParams {
  deviceInfo: CardDeviceInfoModel;
  /** What the kind of service is called. */
  headerTitle?: string;
  /** The service that is to make room for a greater one. */
  extraData: { fromMerch: Service };
}

const shop = () => PayController.getInstance();

export class SelectUpgradeSKUPageStore extends OffersStore<Upgrade> {
  readonly name = 'SelectUpgradeSKUPageStore';

  /**
   * The callback reads `params` only when it runs, not while the store is being constructed.
   */
  readonly merchs = new Loaded<readonly Upgrade[]>(this, () =>
    shop().getUpgradeableMerchSpec(this.params.extraData.fromMerch),
  );

  constructor(readonly params: UpgradeParams) {
    super(params.deviceInfo, params.extraData?.fromMerch);
  }

  readonly preCreateUpgradeOrder = async () => {
    const { deviceInfo, extraData } = this.params;
    if (!this.selected) {
      return;
    }
    // `replace` takes this page off the stack, so going back from the payment doesn't return to an
    // upgrade that already has an order.
    await this.whileLoading(
      this.request(
        shop().preCreateUpgradeOrder(deviceInfo, this.selected, extraData.fromMerch),
        (order) => this.pageView.replace('paymentPage', { deviceInfo, ...order, isUpgrade: true }),
        (failure) => tellOfLostAnswer(this, failure, deviceInfo),
      ),
    );
  };
}
