import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { CacheImageProps } from './CacheImage';
import { RemoteImage } from './RemoteImage';

/** A photo taken at the door. Retries, because it can take a moment until the photo reaches the cloud. */
export function CacheImageReTry(props: CacheImageProps & { isOnDark?: boolean }) {
  const { resizeMode = 'cover', style = styles.defaultSize, isOnDark } = props;
  // Keeps the first URL. The cloud signs the URL anew in each response, and a changed URL would load the same
  // photo again.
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
  defaultSize: { width: 30, height: 30, borderRadius: 15 },
});
