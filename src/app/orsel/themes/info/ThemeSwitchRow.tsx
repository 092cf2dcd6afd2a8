import { SwitchTrack } from '@components/SwitchTrack';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface ThemeSwitchRowProps {
  isOn: boolean;
  /** True if the lock hasn't received the change yet. */
  isPending: boolean;
  /** Number of themes on the lock. */
  themeCount: number;
  /** If false, the lock can't receive a change, and a press anywhere on the row shows the reason. */
  isReachable: boolean;
  onPress: () => unknown;
}

/**
 * While the lock is reachable, only the switch itself reacts to presses, so that an accidental press on the
 * row doesn't change the theme.
 */
export function ThemeSwitchRow(props: ThemeSwitchRowProps) {
  const { isOn, isPending, themeCount, isReachable, onPress } = props;
  const title = strings('customThemeInfoPage.themeHeaderTitle');
  const texts = (
    <View style={styles.texts}>
      <Text style={textStyles.body}>
        {title}
        {isPending && (
          <Text style={styles.pendingNote}> {strings('customThemeInfoPage.themeSyncingTip')}</Text>
        )}
      </Text>
      <Text style={textStyles.caption}>
        {strings('customThemeInfoPage.themeCountLimitTip', { count: themeCount })}
      </Text>
    </View>
  );
  const switchProps = { role: 'switch', checked: isOn, label: title, onPress } as const;
  return isReachable ? (
    <View style={styles.row}>
      {texts}
      <Touchable {...switchProps}>
        {(isBusy) => <SwitchTrack value={isOn} pending={isBusy} />}
      </Touchable>
    </View>
  ) : (
    <Touchable {...switchProps} style={styles.row}>
      {texts}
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
  texts: { flex: 1 },
  pendingNote: { color: COLOR.COLOR_DA1111 },
});
