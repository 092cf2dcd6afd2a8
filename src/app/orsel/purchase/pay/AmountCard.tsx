import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { PreOrder } from '@orsel/cloud/api/responses/purchase';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { formatMoney } from '@orsel/foundation/utils/StringUtils';
import { StyleSheet, View } from 'react-native';
import { OfferTag } from '../parts/OfferTag';

interface AmountCardProps {
  title: string;
  preOrder: PreOrder;
  isUpgrade: boolean;
}

/** The amount to pay, and how it is calculated. */
export function AmountCard({ title, preOrder, isUpgrade }: AmountCardProps) {
  // `deduct` is the remaining value of the service that an upgrade replaces.
  const { price, originPrice, discount, deduct } = preOrder;
  return (
    <View style={styles.card}>
      {isUpgrade && <OfferTag text="升级" bgColor={COLOR.COLOR_DA1111} inCorner />}
      <Text style={[textStyles.title, styles.centred]}>{title}</Text>
      <Text style={styles.price}>￥{formatMoney(price)}</Text>
      <Text style={[textStyles.detail, styles.centred]}>实际应付金额</Text>
      <View style={styles.rows}>
        <Row title="产品总额" amount={`￥${formatMoney(originPrice)}`} />
        <Reduction title="优惠金额" amount={discount} />
        <Reduction title="抵扣金额" amount={deduct} />
      </View>
    </View>
  );
}

function Reduction({ title, amount }: { title: string; amount: number }) {
  return amount === 0 ? (
    <Row title={title} amount={formatMoney(0)} />
  ) : (
    <Row title={title} amount={`-￥${formatMoney(amount)}`} color={COLOR.COLOR_DA1111} />
  );
}

function Row({ title, amount, color }: { title: string; amount: string; color?: string }) {
  return (
    <View style={styles.row}>
      <Text style={textStyles.detail}>{title}</Text>
      <Text style={[textStyles.body, color !== undefined && { color }]}>{amount}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: 20,
    paddingVertical: 28,
    gap: 4,
    borderRadius: CARD_RADIUS,
    overflow: 'hidden',
    backgroundColor: COLOR.COLOR_WHITE,
  },
  centred: { textAlign: 'center' },
  price: {
    marginTop: 12,
    fontSize: 36,
    lineHeight: 44,
    fontWeight: '700',
    textAlign: 'center',
    color: COLOR.COLOR_141418,
  },
  rows: { gap: 8, marginTop: 20 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
