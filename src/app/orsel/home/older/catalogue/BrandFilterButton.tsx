/*
 * Draws the button for the brand filter and shows in its label, icon and colour whether a filter
 * is set.
 */
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface BrandFilterButtonProps {
  /** The selected brands. */
  brands: readonly string[];
  onPress: () => void;
}

/**
 * An empty list leaves `first` undefined, which selects the default title and the outlined icon.
 * ['A'] gives 'A', and ['A', 'B'] gives 'A ...', so the order of the list decides which brand is
 * named.
 */
export function BrandFilterButton({ brands: [first, ...others], onPress }: BrandFilterButtonProps) {
  const color = first ? COLOR.COLOR_2550F7 : COLOR.COLOR_4A4A4A;
  return (
    <Touchable style={styles.button} onPress={onPress}>
      <Text numberOfLines={1} style={[textStyles.detail, styles.title, { color }]}>
        {first
          ? first + (others.length > 0 ? ' ...' : '')
          : strings('selectDevicePage.filterDefaultTitle')}
      </Text>
      <View>
        <Icon name={first ? 'filter' : 'filterOutline'} size={18} color={color} />
      </View>
    </Touchable>
  );
}

/**
 * Only the title shrinks, so a long brand name is cut before it pushes the icon out.
 */
const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignSelf: 'flex-end',
    maxWidth: '100%',
    gap: 4,
    paddingHorizontal: 16,
  },
  title: { flexShrink: 1 },
});
