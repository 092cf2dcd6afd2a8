/*
 * Shows the device picture from the container's localized `Icon` field, scaled to fit a fixed
 * height.
 */
import { CacheImage } from '@components/CacheImage';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { StyleSheet } from 'react-native';
import type { ContainerProps } from '../ContainerProps';

export function DeviceLogo({ container }: ContainerProps) {
  // The field can hold something other than a string. The `uri` is then undefined, and the image
  // area still takes up its 170 points.
  const icon = getLocalizedField(container, 'Icon');
  return (
    <CacheImage
      source={{ uri: typeof icon === 'string' ? icon : undefined }}
      resizeMode="contain"
      style={styles.picture}
    />
  );
}

const styles = StyleSheet.create({ picture: { width: '100%', height: 170, marginTop: 12 } });
