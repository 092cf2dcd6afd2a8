import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import type { Tag } from './offerTags';

interface OfferTagProps extends Tag {
  /** Places the tag in the upper left corner of its card. */
  inCorner?: boolean;
}

export function OfferTag({ text, inCorner = false, ...appearance }: OfferTagProps) {
  const { bgColor: backgroundColor = COLOR.COLOR_2550F7, textColor: color = COLOR.COLOR_WHITE } =
    appearance;
  const { textSize: fontSize = 12 } = appearance;
  return (
    <View style={[styles.tag, inCorner && styles.inCorner, { backgroundColor }]}>
      <Text style={{ fontSize, lineHeight: fontSize * 1.4, color }}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: { alignSelf: 'flex-start', paddingHorizontal: 8, paddingVertical: 2, borderRadius: 6 },
  inCorner: {
    position: 'absolute',
    top: 0,
    left: 0,
    borderTopLeftRadius: 0,
    borderTopRightRadius: 0,
    borderBottomLeftRadius: 0,
  },
});
