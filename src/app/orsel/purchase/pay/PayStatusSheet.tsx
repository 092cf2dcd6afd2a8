import { BottomSheet } from '@components/BottomSheet';
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { formatMoney } from '@orsel/foundation/utils/StringUtils';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { isUnpaid } from '../logic/orders';
import { payStatusAppearance } from './payStatus';

interface PayStatusSheetProps {
  payment: {
    readonly payStatus: number;
    /** What the cloud says of it. */
    readonly description: string;
    /** In fen. */
    readonly price: number;
    /** Why it has failed, or why that is not known. */
    readonly reason: string | undefined;
    /** Whoever may have paid is not to do it twice. */
    readonly canPay: boolean;
    payAgain(): unknown;
    leave(): void;
    /** The same for who may not be done yet. */
    requestClose(): void;
  };
}

/** How the payment of an order stands. */
export const PayStatusSheet = observer(function PayStatusSheet({ payment }: PayStatusSheetProps) {
  const { payStatus, description, price, reason, canPay } = payment;
  const { icon, color, title, leaveButtonTitle } = payStatusAppearance(payStatus);
  // Whoever has just paid must not read that they still have to.
  const heading = reason && isUnpaid(payStatus) ? '支付结果未知' : description || title;
  return (
    <BottomSheet dim={0.5} label={heading}>
      <Touchable
        label={strings('common.backTxt')}
        style={styles.close}
        onPress={() => payment.requestClose()}
      >
        <Icon name="close" />
      </Touchable>
      <View style={styles.content}>
        <Text style={[textStyles.title, styles.title]}>{heading}</Text>
        <Icon name={icon} size={88} color={color} />
        <Text style={textStyles.heading}>￥{formatMoney(price)}</Text>
        <Text style={textStyles.detail}>支付方式：支付宝</Text>
        {reason && <Text style={[textStyles.detail, styles.reason]}>{reason}</Text>}
      </View>
      <View style={styles.buttons}>
        {canPay && (
          <Button
            title="继续支付"
            kind={leaveButtonTitle ? 'filled' : 'quiet'}
            onPress={() => payment.payAgain()}
          />
        )}
        {leaveButtonTitle && (
          <Button
            title={leaveButtonTitle}
            kind={canPay ? 'quiet' : 'filled'}
            onPress={() => payment.leave()}
          />
        )}
      </View>
    </BottomSheet>
  );
});

const styles = StyleSheet.create({
  close: { alignSelf: 'flex-start', margin: 4 },
  content: { alignItems: 'center', gap: 12, paddingHorizontal: 24 },
  title: { textAlign: 'center' },
  reason: { textAlign: 'center', color: COLOR.COLOR_DA1111 },
  // Of one height, whether or not there is something to press.
  buttons: { gap: 12, minHeight: 96, padding: 24 },
});
