import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { RemoteImage } from './RemoteImage';

export interface CacheImageProps {
  source?: { uri?: string };
  resizeMode?: 'cover' | 'contain';
  style?: StyleProp<ViewStyle>;
}

/** A product photo, icon or illustration. For photos taken at the door, use `CacheImageReTry`. */
export function CacheImage({
  source,
  resizeMode = 'cover',
  style = styles.defaultSize,
}: CacheImageProps) {
  return (
    <RemoteImage
      uri={source?.uri}
      resizeMode={resizeMode}
      style={style}
      failureIcon="imageOutline"
      // Callers use "contain" for icons and product photos. These have a transparent background.
      isTransparent={resizeMode === 'contain'}
    />
  );
}

const styles = StyleSheet.create({
  defaultSize: { width: 30, height: 30, borderRadius: 15 },
});
