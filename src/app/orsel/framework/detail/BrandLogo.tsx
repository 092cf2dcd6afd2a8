/*
 * Centres the picture from the container's `BrandLogo` address in a strip of full width, scaled to
 * fit into 140 by 36 without being cropped or distorted.
 */
import { CacheImage } from '@components/CacheImage';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { StyleSheet, View } from 'react-native';

export function BrandLogo({ container: { BrandLogo: uri } }: { container: Container }) {
  return (
    <View style={styles.strip}>
      <CacheImage source={{ uri }} resizeMode="contain" style={styles.logo} />
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { width: '100%', alignItems: 'center' },
  logo: { width: 140, height: 36 },
});
