import { Icon } from '@components/Icon';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import { Pressable, StyleSheet, View } from 'react-native';
import { levelText, type PowerSupply } from '../status/powerSupply';

interface BatteryInfoProps {
  supply: PowerSupply;
  /** When the lock told it, in milliseconds. */
  time?: number;
  close: () => void;
}

const GOOD = '#06BF98';

/** What the lock runs on. A touch anywhere closes it. */
export function BatteryInfo({ supply, time, close }: BatteryInfoProps) {
  const { main, backup, isCharging, advice } = supply;
  const title = strings('lockDetailPage.batteryInfoPopTitle');
  return (
    <PopupCard label={title} onPressOutside={close} style={styles.frame}>
      <Pressable aria-hidden={false} onPress={close} style={styles.content}>
        <Text style={[textStyles.title, styles.title]}>{title}</Text>
        <Fact
          name={strings('lockDetailPage.batteryInfoPopMainBatteryTitle')}
          value={levelText(main)}
        />
        <Fact
          name={strings('lockDetailPage.batteryInfoPopBackupBatteryTitle')}
          value={levelText(backup)}
          addition={
            isCharging && backup && 'batteryValue' in backup
              ? strings('lockDetailPage.batteryInfoPopChargingTitle')
              : undefined
          }
        />
        <Fact
          name={strings('lockDetailPage.batteryInfoPopUpdateTimeTitle')}
          value={time ? timestampToDate(time) : '- -'}
        />
        {advice && (
          <View style={styles.advice}>
            <Icon name={advice.icon} size={20} color={advice.color} />
            <Text style={[textStyles.detail, styles.adviceText, { color: advice.color }]}>
              {advice.text}
            </Text>
          </View>
        )}
      </Pressable>
      <Touchable onPress={close} style={styles.button}>
        <Text style={textStyles.body}>
          {strings('lockDetailPage.batteryInfoPopConfirmButtonTitle')}
        </Text>
      </Touchable>
    </PopupCard>
  );
}

function Fact({ name, value, addition }: { name: string; value: string; addition?: string }) {
  return (
    <Text style={textStyles.body}>
      {name}
      <Text style={styles.value}>{value}</Text>
      {addition !== undefined && <Text style={styles.good}>{`  ${addition}`}</Text>}
    </Text>
  );
}

const styles = StyleSheet.create({
  // Wide enough for the time in one line.
  frame: { width: '80%' },
  content: { gap: 8, padding: 20 },
  title: { marginBottom: 4, textAlign: 'center' },
  value: { color: COLOR.COLOR_747474 },
  good: { color: GOOD },
  advice: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 4 },
  adviceText: { flex: 1 },
  button: {
    minHeight: 47,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: COLOR.COLOR_E7E7E7,
  },
});
