import { Icon, type IconName } from '@components/Icon';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface HomeTileProps {
  title: string;
  detail?: string;
  icon: IconName;
  onPress: () => void;
}

export function HomeTile({ title, detail, icon, onPress }: HomeTileProps) {
  return (
    <Touchable onPress={onPress} style={styles.tile}>
      <View style={styles.texts}>
        <Text style={textStyles.body}>{title}</Text>
        {detail && <Text style={textStyles.caption}>{detail}</Text>}
      </View>
      <Icon name={icon} size={28} color={COLOR.COLOR_2550F7} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    flexDirection: 'row',
    gap: 8,
    minHeight: 76,
    padding: 16,
    borderRadius: CARD_RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  texts: { flex: 1 },
});
