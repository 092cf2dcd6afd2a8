import { Icon, type IconName } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isSmallScreen } from '@orsel/foundation/screen/ScreenUtils';
import { StyleSheet, View } from 'react-native';

interface DoorEmblemProps {
  /** Name of the lock, if the header doesn't show it. */
  name?: string;
  icon: IconName;
}

/** Shown in place of a picture of the door. */
export function DoorEmblem({ name, icon }: DoorEmblemProps) {
  const isSmall = isSmallScreen();
  return (
    <View style={[styles.container, isSmall && styles.compact]}>
      {name && (
        <Text role="heading" style={[textStyles.heading, styles.name]}>
          {name}
        </Text>
      )}
      <View style={[styles.emblem, isSmall && styles.small]}>
        <Icon name={icon} size={isSmall ? 56 : 88} color={COLOR.COLOR_WHITE} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  container: { alignItems: 'center', gap: 40, paddingVertical: 40 },
  compact: { gap: 16, paddingVertical: 16 },
  name: { textAlign: 'center', color: COLOR.COLOR_WHITE },
  emblem: {
    width: 176,
    height: 176,
    borderRadius: 88,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLOR.COLOR_333333,
  },
  small: { width: 112, height: 112 },
});
