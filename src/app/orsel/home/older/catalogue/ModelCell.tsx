/*
 * Draws one model of the catalogue as a pressable cell, with a square picture above a centred
 * name. It keeps no state: the parent passes the picture's size and handles the press.
 */
import { CacheImage } from '@components/CacheImage';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { StyleSheet } from 'react-native';

interface ModelCellProps {
  name: string | undefined;
  picture: string | undefined;
  /**
   * Width and height of the picture. The cell itself takes half of its parent's width, whatever
   * this value is.
   */
  size: number;
  onPress: () => unknown;
}

export function ModelCell({ name, picture, size, onPress }: ModelCellProps) {
  return (
    <Touchable style={styles.cell} onPress={onPress}>
      <CacheImage
        source={{ uri: picture }}
        resizeMode="contain"
        style={{ width: size, height: size }}
      />
      <Text numberOfLines={2} style={[textStyles.detail, styles.name]}>
        {name}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  cell: {
    width: '50%',
    justifyContent: 'flex-start',
    gap: 6,
    paddingHorizontal: 4,
    paddingVertical: 8,
  },
  // Room for two lines, so that all rows have the same height.
  name: { textAlign: 'center', minHeight: 40 },
});
