import { Button } from '@components/Button';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { Merch } from '@orsel/cloud/api/responses/purchase';
import { cards } from '@orsel/devices/CardController';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { payment } from '@orsel/foundation/constants/payment';
import { StyleSheet, View } from 'react-native';

interface OrderFooterProps {
  title: string;
  onOrder: () => unknown;
  merch: Merch;
}

/** Order button with the terms of the offer. */
export function OrderFooter({ title, onOrder, merch }: OrderFooterProps) {
  const { clause: termsUrl, refund } = merch;
  return (
    <View style={styles.foot}>
      <Button title={title} onPress={onOrder} />
      <Text style={[textStyles.caption, styles.terms]}>
        购买会员即表示同意
        <Text role="link" style={styles.link} onPress={() => cards().openBrowser(termsUrl)}>
          《商品服务条款》
        </Text>
      </Text>
      {refund === payment.LOCK_SERVICE_MERCH_REFUND.NOT_SUPPORT_REFUND && (
        <Text style={[textStyles.caption, styles.terms]}>
          * 本商品或本服务不适用 7 天无理由退换
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8 },
  terms: { textAlign: 'center' },
  link: { color: COLOR.COLOR_2550F7, textDecorationLine: 'underline' },
});
