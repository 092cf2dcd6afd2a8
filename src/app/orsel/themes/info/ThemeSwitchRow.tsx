import { SwitchTrack } from '@components/SwitchTrack';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface ThemeSwitchRowProps {
  isOn: boolean;
  /** The lock has still to hear of it. */
  isPending: boolean;
  /** What the lock holds. */
  themeCount: number;
  /** Whether the lock can be asked at once. If not, a press anywhere on the row tells why. */
  isReachable: boolean;
  onPress: () => unknown;
}

/** Whether a user has a theme. What changes it is the switch alone: nobody is asked before the lock is. */
export function ThemeSwitchRow(props: ThemeSwitchRowProps) {
  const { isOn, isPending, themeCount, isReachable, onPress } = props;
  const title = strings('customThemeInfoPage.themeHeaderTitle');
  const words = (
    <View style={styles.words}>
      <Text style={textStyles.body}>
        {title}
        {isPending && (
          <Text style={styles.remark}> {strings('customThemeInfoPage.themeSyncingTip')}</Text>
        )}
      </Text>
      <Text style={textStyles.caption}>
        {strings('customThemeInfoPage.themeCountLimitTip', { count: themeCount })}
      </Text>
    </View>
  );
  const pressed = { role: 'switch', checked: isOn, label: title, onPress } as const;
  return isReachable ? (
    <View style={styles.row}>
      {words}
      <Touchable {...pressed}>
        {(isBusy) => <SwitchTrack value={isOn} pending={isBusy} />}
      </Touchable>
    </View>
  ) : (
    <Touchable {...pressed} style={styles.row}>
      {words}
      <SwitchTrack value={isOn} disabled />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  words: { flex: 1 },
  remark: { color: COLOR.COLOR_DA1111 },
});
