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
    /** Status text from the cloud. */
    readonly description: string;
    /** In fen. */
    readonly price: number;
    /** Why the payment has failed, or why its status is unknown. */
    readonly reason: string | undefined;
    readonly canPay: boolean;
    payAgain(): unknown;
    leave(): void;
    /** Like `leave`, but asks for confirmation if the order is unpaid. */
    requestClose(): void;
  };
}

export const PayStatusSheet = observer(function PayStatusSheet({ payment }: PayStatusSheetProps) {
  const { payStatus, description, price, reason, canPay } = payment;
  const { icon, color, title, leaveButtonTitle } = payStatusAppearance(payStatus);
  // For an unpaid order, `reason` says why the status couldn't be loaded.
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
            // Less prominent for an unpaid order, because it may still turn out to be paid.
            kind={isUnpaid(payStatus) ? 'quiet' : 'filled'}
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
  // Keeps the height when there is no button.
  buttons: { gap: 12, minHeight: 96, padding: 24 },
});
