import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { ScreenProps } from '@orsel/framework/routes';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { AmountCard } from './AmountCard';
import { PaymentPageStore, type PaymentParams } from './PaymentPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    paymentPage: PaymentParams;
  }
}

/** Shows the amount to pay, and then the status of the payment. */
export class PaymentPage extends BaseComponent<PaymentPageStore, ScreenProps<'paymentPage'>> {
  constructor(props: ScreenProps<'paymentPage'>) {
    super(props, new PaymentPageStore(props.params));
  }

  protected override header(): StackNavigationOptions {
    return { headerLeft: () => <HeaderBackButton onPress={this.store.requestClose} /> };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.overrideBackKey(this.store.requestClose);
  }

  override render() {
    const { hasRequiredParams, params, pay } = this.store;
    if (!hasRequiredParams) {
      return null;
    }
    const { merch, preOrder, isUpgrade = false } = params;
    const period = isUpgrade ? '' : `（${merch.period}）`;
    return (
      <Page footer={<Button title="确认付款" onPress={pay} />}>
        <AmountCard title={`${merch.name} ${period}`} preOrder={preOrder} isUpgrade={isUpgrade} />
        <CellGroup title="付款方式">
          <NormalTextCell
            title="支付宝"
            leftIcon={() => <Icon name="walletOutline" color={COLOR.COLOR_2550F7} />}
            rightIcon={() => <Icon name="checkCircle" color={COLOR.COLOR_2550F7} />}
          />
        </CellGroup>
      </Page>
    );
  }
}
