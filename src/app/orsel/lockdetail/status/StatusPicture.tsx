import { CacheImage } from '@components/CacheImage';
import { StyleSheet } from 'react-native';

export function StatusPicture({ url }: { url: string | undefined }) {
  return <CacheImage source={{ uri: url }} resizeMode="contain" style={styles.picture} />;
}

const styles = StyleSheet.create({ picture: { width: 32, height: 32 } });
