import { CacheImage } from '@components/CacheImage';
import { StyleSheet, View } from 'react-native';
import type { ContainerProps } from '../ContainerProps';

/** Who makes the lock. */
export function BrandLogoContainer({ container: { BrandLogo: uri } }: ContainerProps) {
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
