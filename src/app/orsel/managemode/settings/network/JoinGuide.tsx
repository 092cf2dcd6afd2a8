/*
 * Draws the picture inside the countdown popup that precedes joining the lock's hotspot: a warning
 * to keep the app in the foreground, then a mock dialog row with the network to tap. It holds no
 * state. The caller passes the same name that it then asks the phone to join.
 */
import { Icon } from '@components/Icon';
import { RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

/** Shows which network to choose in the system's popup. */
export function JoinGuide({ network }: { network: string }) {
  return (
    <View style={styles.guide}>
      <Text style={[textStyles.caption, styles.warning]}>
        * 连接门锁热点过程中，请保持 APP 位于系统前台
      </Text>
      <View style={styles.dialog}>
        <View style={styles.network}>
          <Icon name="wifi" size={20} />
          {/* Not truncated: the lock's old hotspot, which may still be listed, differs only at the end. */}
          <Text style={[textStyles.caption, styles.name]}>{network}</Text>
          <Icon name="handPointingUp" size={20} color={COLOR.COLOR_2550F7} />
        </View>
      </View>
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` gives the name the width left between the two icons, so a long one
 * wraps instead of pushing the hand out of the row.
 */
const styles = StyleSheet.create({
  guide: { alignSelf: 'stretch', gap: 12 },
  warning: { color: COLOR.COLOR_DA1111 },
  dialog: { padding: 8, borderRadius: RADIUS, backgroundColor: COLOR.COLOR_F3F3F3 },
  network: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 10,
    borderRadius: RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  name: { flex: 1, minWidth: 0, color: COLOR.COLOR_333333 },
});
