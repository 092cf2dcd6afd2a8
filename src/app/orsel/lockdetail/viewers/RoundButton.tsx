import { Icon, type IconName } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';

interface RoundButtonProps {
  icon: IconName;
  label: string;
  onPress: () => void;
}

export function RoundButton({ icon, label, onPress }: RoundButtonProps) {
  return (
    <Touchable label={label} onPress={onPress} style={styles.button}>
      <Icon name={icon} size={26} color={COLOR.COLOR_WHITE} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { width: 50, height: 50, borderRadius: 25, backgroundColor: 'rgba(80, 80, 80, 0.7)' },
});
