import { Icon, type IconName } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface DoorEmblemProps {
  /** What the lock is called, where the header doesn't say it. */
  name?: string;
  icon: IconName;
}

/** Which door it is about, where there is no picture of it. */
export function DoorEmblem({ name, icon }: DoorEmblemProps) {
  return (
    <View style={styles.whole}>
      {name && (
        <Text role="heading" style={[textStyles.heading, styles.name]}>
          {name}
        </Text>
      )}
      <View style={styles.emblem}>
        <Icon name={icon} size={88} color={COLOR.COLOR_WHITE} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { alignItems: 'center', gap: 40, paddingVertical: 40 },
  name: { textAlign: 'center', color: COLOR.COLOR_WHITE },
  emblem: {
    width: 176,
    height: 176,
    borderRadius: 88,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLOR.COLOR_333333,
  },
});
