/*
 * Lets the user pick an upgrade for a service they already have, and order it. The banner
 * describes the current service and, once an offer is selected, the amount that its remaining time
 * takes off the price. Offers load through the store, which also holds the selected position. The
 * footer with the order button appears only while an offer is selected, and ordering is left to
 * the store's `preCreateUpgradeOrder`.
 */
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { timestampToDate3 } from '@orsel/foundation/utils/DateTimeUtils';
import { formatMoney } from '@orsel/foundation/utils/StringUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { Upgrade } from '../../logic/merchandise';
import { OfferCard } from '../../parts/OfferCard';
import { OrderFooter } from '../../parts/OrderFooter';
import { Price } from '../../parts/Price';
import { ServiceBanner } from '../../parts/ServiceBanner';
import { SelectUpgradeSKUPageStore, type UpgradeParams } from './SelectUpgradeSKUPageStore';

/**
 * Registers the parameters of this route, with the same type that the store's constructor takes.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    selectUpgradeSKUPage: UpgradeParams;
  }
}

/** Offers for upgrading the current service. An upgrade lasts for the rest of that service. */
@observer
export class SelectUpgradeSKUPage extends BaseComponent<
  SelectUpgradeSKUPageStore,
  ScreenProps<'selectUpgradeSKUPage'>
> {
  /**
   * Static, so it works from the route parameters alone and can't use the store.
   */
  static navigationOptions({ headerTitle }: UpgradeParams): StackNavigationOptions {
    // An empty title gets the general one too, not just a missing one.
    return { title: headerTitle || '购买服务' };
  }

  constructor(props: ScreenProps<'selectUpgradeSKUPage'>) {
    super(props, new SelectUpgradeSKUPageStore(props.params));
  }

  override render() {
    const { hasRequiredParams, params, merchs, selected } = this.store;
    // Has to come before the JSX, which reads `extraData.fromMerch` and would throw if `extraData`
    // were missing.
    if (!hasRequiredParams) {
      return null;
    }
    // The deduction is compared with undefined, so an amount of 0 is still displayed. It belongs
    // to the selected offer and changes with the selection.
    return (
      <Page footer={selected && this.renderFooter(selected)}>
        <ServiceBanner device={params.deviceInfo} service={params.extraData.fromMerch}>
          {selected?.deduct !== undefined && (
            <Text style={[textStyles.caption, styles.deduct]}>
              可抵扣￥{formatMoney(selected.deduct)}
            </Text>
          )}
        </ServiceBanner>
        <LoadableView data={merchs} empty={{ text: '暂无可升级的服务', icon: 'cloudOffOutline' }}>
          {(offers) => (
            <View role="radiogroup" style={styles.offers}>
              {offers.map(this.renderItem)}
            </View>
          )}
        </LoadableView>
      </Page>
    );
  }

  /**
   * Takes the selected offer as an argument, so the type system guarantees that there is one.
   */
  private renderFooter(selected: Upgrade) {
    return (
      <View style={styles.foot}>
        <Text style={[textStyles.caption, styles.note]}>
          以上费用已扣除当前服务剩余时效可抵扣金额
        </Text>
        <OrderFooter title="立即升级" onOrder={this.store.preCreateUpgradeOrder} merch={selected} />
      </View>
    );
  }

  /**
   * An arrow property, because `map` calls it without a receiver. Selection goes by position in
   * the list, whereas `specId` is the React key, so each offer needs its own `specId`. All cards
   * show the same end date, that of the current service, because an upgrade doesn't extend it.
   */
  private readonly renderItem = ({ specId, name, updatePrice }: Upgrade, position: number) => (
    <OfferCard
      key={specId}
      name={name}
      cornerTag={{ text: '升级至' }}
      isSelected={position === this.store.selectPosition}
      onSelect={() => this.store.select(position)}
      price={
        <>
          <Text style={textStyles.caption}>升级费：</Text>
          <Price amount={updatePrice} />
        </>
      }
    >
      <Text style={textStyles.detail}>
        有效期：{timestampToDate3(this.store.params.extraData.fromMerch.end)}
      </Text>
    </OfferCard>
  );
}

/**
 * `overflow: 'hidden'` clips the red background of the deduction to its rounded corners.
 */
const styles = StyleSheet.create({
  deduct: {
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 12,
    overflow: 'hidden',
    color: COLOR.COLOR_WHITE,
    backgroundColor: COLOR.COLOR_DA1111,
  },
  offers: { gap: 12 },
  foot: { gap: 8 },
  note: { textAlign: 'center', color: COLOR.COLOR_DA1111 },
});
