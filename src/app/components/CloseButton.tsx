import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Touchable } from './Touchable';

interface CloseButtonProps {
  label: string;
  onPress: () => void;
}

/** The close icon next to a popup. Its dark disc makes it visible on any background. */
export function CloseButton(props: CloseButtonProps) {
  return (
    <Touchable {...props}>
      <View style={styles.disc}>
        <Icon name="close" size={20} color={COLOR.COLOR_WHITE} />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  disc: {
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
});
