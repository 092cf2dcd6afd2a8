import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { formatMoney } from '@orsel/foundation/utils/StringUtils';
import { StyleSheet } from 'react-native';

/** Highlighted price. `amount` is in fen. */
export function Price({ amount }: { amount: number }) {
  return (
    <Text style={styles.price}>
      {formatMoney(amount)}
      <Text style={textStyles.caption}> 元</Text>
    </Text>
  );
}

const styles = StyleSheet.create({
  price: { fontSize: 22, lineHeight: 28, fontWeight: '600', color: COLOR.COLOR_DA1111 },
});
