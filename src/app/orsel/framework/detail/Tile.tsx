import { CacheImage } from '@components/CacheImage';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { ContainerSize } from '@orsel/devices/profiles/UIProfile';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { cardStyle } from './cardStyle';
import { contentWidth, GAP } from './contentWidth';

const { SMALL, LARGE } = uiProfile.UI_PROFILE.DeviceDetail.size;

export function useTileWidth(size: ContainerSize): number {
  const fullWidth = contentWidth(useWindowDimensions().width);
  return size === SMALL ? (fullWidth - GAP) / 2 : fullWidth;
}

/** Small tiles are narrower than this on small phones. */
const NARROW = 150;

interface TileProps {
  size: ContainerSize;
  title: string | undefined;
  picture: string | undefined;
  onPress: () => unknown;
  children?: ReactNode;
  /** The current value, below the title. */
  note?: string;
  checked?: boolean;
  disabled?: boolean;
}

/** A tile for a feature of a device. Opens a screen or acts as a switch. */
export function Tile(props: TileProps) {
  const { size, title, picture, onPress, children, note, checked, disabled } = props;
  const width = useTileWidth(size);
  const isLarge = size === LARGE;
  return (
    <Touchable
      role={checked === undefined ? 'button' : 'switch'}
      checked={checked}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.tile,
        { width },
        width < NARROW && styles.narrowTile,
        isLarge && styles.largeTile,
        disabled && styles.disabled,
      ]}
    >
      <View style={styles.words}>
        <Text style={isLarge ? textStyles.title : textStyles.body}>
          {title}
          {children}
        </Text>
        {note !== undefined && <Text style={textStyles.caption}>{note}</Text>}
      </View>
      <CacheImage
        source={{ uri: picture }}
        resizeMode="contain"
        style={isLarge ? styles.largePicture : styles.picture}
      />
    </Touchable>
  );
}

/** Fills the free half of a row that has only one small tile. */
export const EmptyTile = () => <View style={{ width: useTileWidth(SMALL) }} />;

const styles = StyleSheet.create({
  tile: {
    ...cardStyle,
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: 4,
    minHeight: 68,
    paddingLeft: 16,
    paddingRight: 12,
    paddingVertical: 12,
  },
  // Leaves just enough space for the longest word.
  narrowTile: { paddingLeft: 12, paddingRight: 8 },
  largeTile: { minHeight: 92 },
  disabled: { opacity: 0.4 },
  words: { flexShrink: 1 },
  picture: { width: 28, height: 28 },
  largePicture: { width: 44, height: 44 },
});
