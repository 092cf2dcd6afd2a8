/*
 * Shows one order in detail, with a button to continue the payment while the order is still
 * payable. The store prepares two lists of rows, one for the card with the price and one for the
 * card below, and `renderRow` draws both. Rows with a `copiedMessage` can be pressed to copy them
 * through the store. The status bar, the header and a band behind the first card share one color,
 * so they look like a single area.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { payment } from '@orsel/foundation/constants/payment';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { StyleSheet, View } from 'react-native';
import {
  type OrderParams,
  type OrderRow,
  ServiceOrderDetailPageStore,
} from './ServiceOrderDetailPageStore';

/**
 * Registers the parameters of this route for typed navigation.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    serviceOrderDetailPage: OrderParams;
  }
}

/**
 * The two service types that have an icon of their own; an order of another type shows its texts
 * without one.
 */
const { VISUAL_INTERCOM, ROLLING_CLOUD_STORAGE } = payment.LOCK_SERVICE_TYPE;

/** Converts fen to yuan, without trailing zeros. */
const formatYuan = (amount: number) => `¥ ${amount / 100}`;

/**
 * Used for the status bar, the header and the band, which have to match for the seams between them
 * to stay invisible.
 */
const HEADER_COLOR = '#5CA9FE';

@setStatusBar({ backgroundColor: HEADER_COLOR })
export class ServiceOrderDetailPage extends BaseComponent<
  ServiceOrderDetailPageStore,
  ScreenProps<'serviceOrderDetailPage'>
> {
  constructor(props: ScreenProps<'serviceOrderDetailPage'>) {
    super(props, new ServiceOrderDetailPageStore(props.params));
  }

  /**
   * Replaces only the background of the header; the view fills it through `flex: 1`.
   */
  protected override header(): StackNavigationOptions {
    return { headerBackground: () => <View style={styles.headerBackground} /> };
  }

  override render() {
    const {
      hasRequiredParams,
      isPayable,
      pay,
      params,
      serviceInfoArray1: paymentRows,
      serviceInfoArray2: orderRows,
    } = this.store;
    // Must precede the access to `params.orderInfo`, which can't be relied on if required
    // parameters are missing.
    if (!hasRequiredParams) {
      return null;
    }
    // Both prices are in fen: 1990 is shown as "¥ 19.9" and 2000 as "¥ 20". `originPrice` appears
    // beside the name, and `price` as the amount paid.
    const { type, specName, period, originPrice, price } = params.orderInfo;
    // The band comes before the cards, so they are drawn over it. It is positioned absolutely and
    // takes no space, which lets the first card start at the top.
    return (
      <Page footer={isPayable && <Button title="继续支付" onPress={pay} />}>
        <View style={styles.band} />
        <CellGroup>
          <View style={styles.head}>
            {type === VISUAL_INTERCOM && <Icon name="videoOutline" {...headIcon} />}
            {type === ROLLING_CLOUD_STORAGE && <Icon name="cloudOutline" {...headIcon} />}
            <View style={styles.texts}>
              <Text style={textStyles.title}>
                {specName}（ {period}天）
              </Text>
              <Text style={textStyles.body}>{formatYuan(originPrice)}</Text>
            </View>
          </View>
          {paymentRows.map(this.renderRow)}
          <View style={styles.paid}>
            <Text style={textStyles.detail}>实付 </Text>
            <Text style={textStyles.heading}>{formatYuan(price)}</Text>
          </View>
        </CellGroup>
        <CellGroup>{orderRows.map(this.renderRow)}</CellGroup>
      </Page>
    );
  }

  /**
   * An arrow property, since it is passed to `map` directly. `firstTitle` serves as the key, so
   * titles must be unique within each list.
   */
  private readonly renderRow = (row: OrderRow) => {
    const { firstTitle, secondTitle, copiedMessage } = row;
    // An empty `copiedMessage` counts as none and gives a plain row. Rows that can be copied pass
    // the whole row to the store, not just its text.
    return copiedMessage ? (
      <NormalTextCell
        key={firstTitle}
        title={firstTitle}
        // Order numbers and device IDs are too long to fit next to the title.
        subTitle={secondTitle}
        onClick={() => this.store.copy(row)}
        rightIcon={() => <Icon name="contentCopy" size={18} color={COLOR.COLOR_747474} />}
      />
    ) : (
      <NormalTextCell key={firstTitle} title={firstTitle} content={secondTitle} />
    );
  };
}

/**
 * Shared by both service icons, so that they have the same size and color.
 */
const headIcon = { size: 44, color: COLOR.COLOR_2550F7 } as const;

const styles = StyleSheet.create({
  headerBackground: { flex: 1, backgroundColor: HEADER_COLOR },
  // Continues the header's color behind the first card.
  band: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: 180,
    backgroundColor: HEADER_COLOR,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16 },
  texts: { flex: 1, gap: 4 },
  paid: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'flex-end',
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
});
