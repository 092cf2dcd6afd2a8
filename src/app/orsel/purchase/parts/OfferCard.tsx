import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { OfferTag } from './OfferTag';
import type { Tag } from './offerTags';

interface OfferCardProps {
  name: string;
  cornerTag?: Tag;
  isSelected: boolean;
  onSelect: () => void;
  children: ReactNode;
  price: ReactNode;
}

export function OfferCard({
  name,
  cornerTag,
  isSelected,
  onSelect,
  children,
  price,
}: OfferCardProps) {
  return (
    <Touchable
      role="radio"
      checked={isSelected}
      onPress={onSelect}
      style={[styles.card, cornerTag && styles.withCorner, isSelected && styles.selected]}
    >
      {cornerTag && <OfferTag {...cornerTag} inCorner />}
      <View style={styles.left}>
        <Text style={textStyles.body}>{name}</Text>
        {children}
      </View>
      <View style={styles.price}>{price}</View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: 12,
    minHeight: 76,
    paddingHorizontal: 16,
    paddingVertical: 14,
    borderRadius: CARD_RADIUS,
    borderWidth: 1,
    borderColor: COLOR.COLOR_WHITE,
    overflow: 'hidden',
    backgroundColor: COLOR.COLOR_WHITE,
  },
  withCorner: { paddingTop: 26 },
  selected: { borderColor: COLOR.COLOR_4D8EDE, backgroundColor: COLOR.COLOR_E4F4FF },
  left: { flex: 1, gap: 4 },
  price: { alignItems: 'flex-end' },
});
