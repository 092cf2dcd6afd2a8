import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { Merch } from '@orsel/cloud/api/responses/purchase';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { formatMoney } from '@orsel/foundation/utils/StringUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { OfferCard } from '../parts/OfferCard';
import { OfferTag } from '../parts/OfferTag';
import { OrderFooter } from '../parts/OrderFooter';
import { parseTags } from '../parts/offerTags';
import { Price } from '../parts/Price';
import { ServiceBanner } from '../parts/ServiceBanner';
import { type BuyParams, SelectBuySKUPageStore } from './SelectBuySKUPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    selectBuySKUPage: BuyParams;
  }
}

/** Shows offers for one type of service, and the device's current service of that type. */
@observer
export class SelectBuySKUPage extends BaseComponent<
  SelectBuySKUPageStore,
  ScreenProps<'selectBuySKUPage'>
> {
  static navigationOptions({ headerTitle }: BuyParams): StackNavigationOptions {
    return { title: headerTitle || '购买服务' };
  }

  constructor(props: ScreenProps<'selectBuySKUPage'>) {
    super(props, new SelectBuySKUPageStore(props.params));
  }

  private readonly openHistory = () => {
    const { deviceInfo } = this.store.params;
    this.navigate('serviceOrderHistoryPage', { deviceInfo });
  };

  override render() {
    const { store } = this;
    if (!store.hasRequiredParams) {
      return null;
    }
    const { inEffectMerch, merchs, selected, preCreateBuyOrder } = store;
    return (
      <Page
        footer={
          selected && <OrderFooter title="立即购买" onOrder={preCreateBuyOrder} merch={selected} />
        }
      >
        <ServiceBanner
          device={store.params.deviceInfo}
          service={inEffectMerch.value}
          emptyText={inEffectMerch.state === 'ready' ? '暂无可用服务' : ''}
          onRetry={inEffectMerch.state === 'failed' ? inEffectMerch.load : undefined}
        >
          <Touchable onPress={this.openHistory}>
            <View style={styles.history}>
              <Text style={[textStyles.caption, styles.historyText]}>购买记录</Text>
            </View>
          </Touchable>
        </ServiceBanner>
        <LoadableView data={merchs} empty={{ text: '暂无可购买的服务', icon: 'cloudOffOutline' }}>
          {(offers) => (
            <View role="radiogroup" style={styles.offers}>
              {offers.map(this.renderItem)}
            </View>
          )}
        </LoadableView>
      </Page>
    );
  }

  private readonly renderItem = (merch: Merch, position: number) => {
    const { merchId, name, period, realPrice, claimPrice, extra } = merch;
    const { title, content } = parseTags(extra);
    return (
      <OfferCard
        key={merchId}
        name={name}
        cornerTag={title}
        isSelected={position === this.store.selectPosition}
        onSelect={() => this.store.select(position)}
        price={
          <>
            <Price amount={realPrice} />
            {claimPrice > 0 && (
              <Text style={[textStyles.caption, styles.strike]}>{formatMoney(claimPrice)}元</Text>
            )}
          </>
        }
      >
        <Text style={textStyles.detail}>{period}天</Text>
        {content && <OfferTag {...content} />}
      </OfferCard>
    );
  };
}

const styles = StyleSheet.create({
  history: {
    paddingHorizontal: 10,
    paddingVertical: 7,
    borderWidth: 1,
    borderRadius: 16,
    borderColor: COLOR.COLOR_WHITE,
  },
  historyText: { color: COLOR.COLOR_WHITE },
  offers: { gap: 12 },
  strike: { textDecorationLine: 'line-through' },
});
