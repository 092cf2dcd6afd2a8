import { CacheImage } from '@components/CacheImage';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import type { ContainerSize } from '@orsel/home/devices/profiles/UIProfile';
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { cardStyle } from '../cardStyle';
import { contentWidth, GAP } from '../contentWidth';

const { SMALL, LARGE } = uiProfile.UI_PROFILE.DeviceDetail.size;

/** Small tiles stand two to a row. */
export function useTileWidth(size: ContainerSize): number {
  const whole = contentWidth(useWindowDimensions().width);
  return size === SMALL ? (whole - GAP) / 2 : whole;
}

interface TileProps {
  size: ContainerSize;
  title: string | undefined;
  /** An address. */
  picture: string | undefined;
  onPress: () => void;
  /** Follows the title, in smaller letters. */
  children?: ReactNode;
}

/** The way to one function of a lock. */
export function Tile({ size, title, picture, onPress, children }: TileProps) {
  const width = useTileWidth(size);
  const isLarge = size === LARGE;
  return (
    <Touchable onPress={onPress} style={[styles.tile, { width }, isLarge && styles.largeTile]}>
      <Text style={[isLarge ? textStyles.title : textStyles.body, styles.title]}>
        {title}
        {children}
      </Text>
      <CacheImage
        source={{ uri: picture }}
        resizeMode="contain"
        style={isLarge ? styles.largePicture : styles.picture}
      />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    ...cardStyle,
    flexDirection: 'row',
    justifyContent: 'space-between',
    // On narrow phones a small tile has just the room for its longest word.
    gap: 4,
    minHeight: 68,
    paddingLeft: 16,
    paddingRight: 12,
    paddingVertical: 12,
  },
  largeTile: { minHeight: 92 },
  title: { flexShrink: 1 },
  picture: { width: 28, height: 28 },
  largePicture: { width: 44, height: 44 },
});
