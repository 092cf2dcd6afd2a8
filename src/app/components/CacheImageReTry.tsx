import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { CacheImageProps } from './CacheImage';
import { RemoteImage } from './RemoteImage';

/**
 * The photo of somebody at the door, which may not have arrived in the cloud yet when it is asked for.
 * It keeps to the address that it was mounted with: the same photo gets a new one with every answer.
 */
export function CacheImageReTry(props: CacheImageProps & { isOnDark?: boolean }) {
  const { resizeMode = 'cover', style = styles.usual, isOnDark } = props;
  const [url] = useState(props.source?.uri);
  return (
    <RemoteImage
      uri={url}
      resizeMode={resizeMode}
      style={style}
      isOnDark={isOnDark}
      maxAttempts={3}
    />
  );
}

const styles = StyleSheet.create({
  usual: { width: 30, height: 30, borderRadius: 15 },
});
