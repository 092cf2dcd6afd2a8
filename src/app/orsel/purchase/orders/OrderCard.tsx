/*
 * Shows one order of the purchase history as a card that can be pressed: name and price on top,
 * duration and state below, then the creation time. What a press does is up to the parent.
 */
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { Order } from '@orsel/cloud/api/responses/purchase';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { timestampToDateYMDHMS } from '@orsel/foundation/utils/DateTimeUtils';
import { formatMoney } from '@orsel/foundation/utils/StringUtils';
import { StyleSheet, View } from 'react-native';
import { orderStateLabel } from '../labels';

export function OrderCard({ order, onPress }: { order: Order; onPress: () => void }) {
  // Missing values are tolerated: no price shows as 0, and an empty name gets a placeholder. A
  // missing period becomes an empty text instead of no element, which keeps the state at the right
  // edge. The creation time uses a conditional with null, because `0 &&` would yield a bare 0
  // outside a `Text`.
  const { specName, period, price, status, createTime } = order;
  return (
    <Touchable onPress={onPress} style={styles.card}>
      <View style={styles.line}>
        <Text style={[textStyles.body, styles.name]}>{specName || '服务名称'}</Text>
        <Text style={textStyles.title}>¥ {price ? formatMoney(price) : '0'}</Text>
      </View>
      <View style={styles.line}>
        <Text style={textStyles.detail}>{period ? `${period}天` : ''}</Text>
        <Text style={textStyles.detail}>{orderStateLabel(status)}</Text>
      </View>
      {createTime ? (
        <Text style={textStyles.caption}>{timestampToDateYMDHMS(createTime)}</Text>
      ) : null}
    </Touchable>
  );
}

/**
 * `name` takes the free width of its line, so a long name wraps instead of pushing the price out.
 */
const styles = StyleSheet.create({
  card: {
    alignItems: 'stretch',
    gap: 4,
    marginTop: 12,
    marginHorizontal: 16,
    padding: 16,
    borderRadius: CARD_RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  name: { flex: 1 },
});
