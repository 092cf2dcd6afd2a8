/*
 * Draws a card for one service of a device, with its name, state, origin, duration and validity,
 * and one button. The card makes no decision about the button: title and handler come ready in
 * `action`. Whether the service is in effect determines both the color of the state label and the
 * wording of the validity.
 */
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { payment } from '@orsel/foundation/constants/payment';
import { timestampToDateYMD } from '@orsel/foundation/utils/DateTimeUtils';
import { StyleSheet, View } from 'react-native';
import { serviceStateLabel } from '../../labels';
import type { Service } from '../../logic/services';

const { LOCK_SERVICE_ORDER_TYPE: origin, LOCK_SERVICE_STATUS: state } = payment;

interface ServiceRowProps {
  service: Service;
  /**
   * Spread into the `Button`, so the keys have to match its prop names.
   */
  action: { title: string; onPress: () => unknown };
}

export function ServiceRow({ service, action }: ServiceRowProps) {
  // An empty `specName` falls back to a general word for a service. The duration in days is left
  // out for lifelong services and for a period of 0, so only a limited service with a period of 30
  // shows "30天".
  const { specName, status, period, lifeLong, orderType } = service;
  const isRunning = status === state.IN_EFFECT;
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <View style={styles.title}>
          <Text style={textStyles.title}>{specName || '服务'}</Text>
          <Text style={[textStyles.caption, styles.state, isRunning && styles.running]}>
            {serviceStateLabel(status)}
          </Text>
          {orderType === origin.MANUFACTURER_GIVE && (
            <Icon name="giftOutline" size={18} color={COLOR.COLOR_DA1111} label="赠送" />
          )}
          {orderType === origin.FREE && (
            <Text style={[textStyles.caption, styles.state, styles.free]}>免费</Text>
          )}
        </View>
        {period > 0 && !lifeLong && <Text style={textStyles.detail}>{period}天</Text>}
        <Text style={[textStyles.caption, styles.validity]}>{formatValidity(service)}</Text>
      </View>
      <Button kind="quiet" {...action} />
    </View>
  );
}

/**
 * A service in effect shows only its end, since its start has passed. Any other status shows start
 * and end. A lifelong service returns early, so its `end` is never formatted: in effect, it reads
 * "有效期至：长期有效".
 */
function formatValidity({ status, lifeLong, begin, end }: Service): string {
  const label = status === state.IN_EFFECT ? '有效期至：' : '有效期：';
  if (lifeLong) {
    return `${label}长期有效`;
  }
  const until = timestampToDateYMD(end);
  return status === state.IN_EFFECT
    ? `${label}${until}`
    : `${label}${timestampToDateYMD(begin)} 至 ${until}`;
}

/**
 * `running` and `free` override the gray border and text of `state`, so they must come after it in
 * the style arrays.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderRadius: CARD_RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  texts: { flex: 1, gap: 4 },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  state: {
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: 6,
    borderColor: COLOR.COLOR_999999,
    color: COLOR.COLOR_999999,
  },
  running: { borderColor: COLOR.COLOR_0484EB, color: COLOR.COLOR_0484EB },
  free: { borderColor: COLOR.COLOR_DA1111, color: COLOR.COLOR_DA1111 },
  validity: { color: '#44A2FF' },
});
