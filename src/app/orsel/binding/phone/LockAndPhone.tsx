/*
 * Draws a lock and a phone as two discs, with a spinner, a check mark or a cross between them. It
 * keeps no state: the parent passes `link` on each render, and both discs take the same colour
 * from it, grey after a failure and blue otherwise.
 */
import { Icon, type IconName } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

interface LockAndPhoneProps {
  /**
   * `waiting` is left out because the page draws an `UnlockEmblem` until a lock connects.
   */
  link: 'binding' | 'bound' | 'failed';
}

/** Icons of a lock and a phone, with the state of their connection in between. */
export function LockAndPhone({ link }: LockAndPhoneProps) {
  const color = link === 'failed' ? COLOR.COLOR_A3A3A3 : COLOR.COLOR_2550F7;
  return (
    <View style={styles.row}>
      <Disc icon="lockOutline" color={color} />
      <View style={styles.link}>
        {link === 'binding' && <ActivityIndicator color={color} />}
        {link === 'bound' && <Icon name="checkCircle" size={32} color={COLOR.COLOR_38A64F} />}
        {link === 'failed' && <Icon name="closeCircle" size={32} color={COLOR.COLOR_DA1111} />}
      </View>
      <Disc icon="cellphone" color={color} />
    </View>
  );
}

const Disc = ({ icon, color }: { icon: IconName; color: string }) => (
  <View style={[styles.disc, { backgroundColor: color }]}>
    <Icon name={icon} size={46} color={COLOR.COLOR_WHITE} />
  </View>
);

/**
 * Half of this is the corner radius: 88 / 2 = 44 turns the square into a circle.
 */
const SIZE = 88;

/**
 * The fixed width of `link` keeps the discs in place when an icon replaces the spinner.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginVertical: 20 },
  link: { width: 72, alignItems: 'center' },
  disc: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
