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
  /** When the lock last reported its batteries, in milliseconds. */
  time?: number;
  close: () => void;
}

const GREEN = '#06BF98';

/** Popup with details of the lock's power supply. Closes on any tap. */
export function BatteryInfo({ supply, time, close }: BatteryInfoProps) {
  const { main, backup, isBackupCharging, advice } = supply;
  const title = strings('lockDetailPage.batteryInfoPopTitle');
  return (
    <PopupCard label={title} onPressOutside={close} style={styles.frame}>
      <Pressable onPress={close} style={styles.content}>
        <Text style={[textStyles.title, styles.title]}>{title}</Text>
        <InfoLine
          name={strings('lockDetailPage.batteryInfoPopMainBatteryTitle')}
          value={levelText(main)}
        />
        <InfoLine
          name={strings('lockDetailPage.batteryInfoPopBackupBatteryTitle')}
          value={levelText(backup)}
          suffix={
            isBackupCharging && backup && 'batteryValue' in backup
              ? strings('lockDetailPage.batteryInfoPopChargingTitle')
              : undefined
          }
        />
        <InfoLine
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

function InfoLine({ name, value, suffix }: { name: string; value: string; suffix?: string }) {
  return (
    <Text style={textStyles.body}>
      {name}
      <Text style={styles.value}>{value}</Text>
      {suffix !== undefined && <Text style={styles.charging}>{`  ${suffix}`}</Text>}
    </Text>
  );
}

const styles = StyleSheet.create({
  // Wide enough for the update time on one line.
  frame: { width: '80%' },
  content: { gap: 8, padding: 20 },
  title: { marginBottom: 4, textAlign: 'center' },
  value: { color: COLOR.COLOR_747474 },
  charging: { color: GREEN },
  advice: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 4 },
  adviceText: { flex: 1 },
  button: {
    minHeight: 47,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: COLOR.COLOR_E7E7E7,
  },
});
