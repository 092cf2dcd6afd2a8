import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { Merch, ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { payment } from '@orsel/foundation/constants/payment';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { timestampToDate3 } from '@orsel/foundation/utils/DateTimeUtils';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { Loadable } from '@orsel/framework/Loadable';
import { actionBound } from 'mobx';
import { purchases } from '../logic/PayController';
import { OffersStore } from '../OffersStore';
import { warnOfUnconfirmedOrder } from './warnOfUnconfirmedOrder';

export interface BuyParams {
  /**
   * A `LOCK_SERVICE_USER_BUY_TYPE`. RENEW only offers the same service again, BUY all services of the type.
   */
  flag: number;
  deviceInfo: CardDeviceInfoModel;
  /** Name of the service type. */
  headerTitle?: string;
  /** `specId` is only needed for RENEW. */
  extraData: Pick<ServiceReminder, 'type'> & Partial<ServiceReminder>;
}

const { RENEW } = payment.LOCK_SERVICE_USER_BUY_TYPE;

export class SelectBuySKUPageStore extends OffersStore<Merch> {
  readonly name = 'SelectBuySKUPageStore';

  /** The device's current service of this type. */
  readonly inEffectMerch = new Loadable(this, () => {
    const { deviceInfo, extraData } = this.params;
    return purchases().getCurrentDeviceInEffectService(deviceInfo.deviceId, extraData.type);
  });

  readonly merchs = new Loadable<readonly Merch[]>(this, () => {
    if (!this.inEffectMerch.value) {
      // Loaded together with the offers, so that a retry covers both.
      this.inEffectMerch.load();
    }
    // Cached offers may be days old.
    purchases().resetCacheServerMerchs();
    const { flag, deviceInfo, extraData } = this.params;
    const { type, specId = '' } = extraData;
    return flag === RENEW
      ? purchases().getRenewableMerchs(deviceInfo, type, specId)
      : purchases().getPurchasableMerchs(deviceInfo, type);
  });

  constructor(readonly params: BuyParams) {
    super(params.deviceInfo, params.extraData);
    this.inEffectMerch.hasFailureView = true;
  }

  /** Orders the selected offer, and opens its payment. */
  @actionBound async preCreateBuyOrder() {
    if (this.selected) {
      await this.showLoadingWhile(this.checkPaymentAndOrder(this.selected));
    }
  }

  private async checkPaymentAndOrder(merch: Merch) {
    // Undefined after a failure.
    const hasUnconfirmedPayment = await this.request(
      purchases().hasUnconfirmedPayment(this.params.deviceInfo),
    );
    if (hasUnconfirmedPayment) {
      this.confirmSecondOrder(merch);
    } else if (hasUnconfirmedPayment === false) {
      await this.placeOrder(merch);
    }
  }

  private placeOrder(merch: Merch) {
    const { deviceInfo } = this.params;
    return this.request(purchases().preCreateBuyOrder(deviceInfo, merch), {
      onSuccess: (order) => this.openPaymentPage({ deviceInfo, ...order }),
      onFailure: (failure) => this.showOrderFailure(failure),
    });
  }

  private confirmSecondOrder(merch: Merch) {
    const { deviceInfo } = this.params;
    this.pageView.showWarnPopup({
      headerTitle: '提示',
      content: '您有一笔订单正在确认支付结果，请先查看购买记录',
      canBtnTxt: '继续购买',
      canBtnOnPress: () => this.showLoadingWhile(this.placeOrder(merch)),
      confirmBtnTxt: '查看记录',
      confirmBtnOnPress: () => this.pageView.navigate('serviceOrderHistoryPage', { deviceInfo }),
    });
  }

  private showOrderFailure(failure: BaseException) {
    const { code, data } = failure;
    if (code !== BaseException.ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION) {
      warnOfUnconfirmedOrder(this, failure, this.params.deviceInfo);
      this.reloadOffers();
      return;
    }
    // The current service lasts so long that it can't be renewed before `time`.
    const time = tryRead('The start of the renewal period', () => parseJsonObject(`${data}`).time);
    if (typeof time === 'number') {
      this.showOverMaxDurationPopup(time);
    }
  }

  /** Keeps the same offer selected, or none if it is no longer sold. */
  private async reloadOffers() {
    const { merchs } = this;
    const { value: previousOffers = [] } = merchs;
    await merchs.load();
    const selected = previousOffers[this.selectPosition];
    this.select((merchs.value ?? []).findIndex(({ merchId }) => merchId === selected?.merchId));
  }

  private showOverMaxDurationPopup(time: number) {
    const { headerTitle = '购买服务' } = this.params;
    this.pageView.showWarnPopup({
      headerTitle: '温馨提示',
      contentView: () => (
        <Text style={[textStyles.body, { textAlign: 'center' }]}>
          您的{headerTitle}有效天数已达上限啦~，
          <Text style={{ color: COLOR.COLOR_DA1111 }}>{timestampToDate3(time)} </Text>
          后方可进行续费操作
        </Text>
      ),
      confirmBtnTxt: '知道了',
    });
  }
}
