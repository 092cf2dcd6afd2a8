import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';
import { StatusPicture } from './StatusPicture';

interface BleUnlockButtonProps {
  /** URL of a picture. */
  icon: string;
  store: { openFeature(code: string): void };
}

/** The text is always in Chinese. */
export function BleUnlockButton({ icon, store }: BleUnlockButtonProps) {
  return (
    <Touchable onPress={() => store.openFeature('BleUnlock')} style={styles.button}>
      <StatusPicture url={icon} />
      <Text style={[textStyles.detail, styles.text]}>蓝牙开锁</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    gap: 4,
    minWidth: 92,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 14,
    backgroundColor: COLOR.COLOR_E4F4FF,
  },
  text: { lineHeight: 18, fontWeight: '600', color: COLOR.COLOR_2550F7 },
});
