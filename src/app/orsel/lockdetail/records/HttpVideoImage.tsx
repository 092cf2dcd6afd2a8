import { PlayBadge } from '@components/PlayBadge';
import { RemoteImage } from '@components/RemoteImage';
import { useRetryOnReconnect } from '@components/useRetryOnReconnect';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { observer } from 'mobx-react';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { isSideways, snapRotation } from '../viewers/snapRotation';
import { HttpVideoImageStore, type RecordMedia } from './HttpVideoImageStore';

interface HttpVideoImageProps extends Partial<RecordMedia> {
  /** The lock's configuration, which contains the rotation of its camera. */
  configInfo?: unknown;
  /** Announced by the screen reader. */
  label?: string;
  /** Size of the picture after its rotation. */
  style: { width: number; height: number };
  onPress?: (hasVideo: boolean) => void;
}

/** Thumbnail of a record. Needs a new `key` for each record, because the URLs are read only once. */
export const HttpVideoImage = observer(function HttpVideoImage(props: HttpVideoImageProps) {
  const { imageUrl = '', videoUrl = '', uploadSnapshotParams, label, style, onPress } = props;
  const [store] = useState(
    () => new HttpVideoImageStore({ imageUrl, videoUrl, uploadSnapshotParams }),
  );
  useEffect(() => store.start(), [store]);
  useRetryOnReconnect(store.loadState === 'empty', store.load);

  const side = Math.max(Math.trunc(style.width), Math.trunc(style.height));
  return (
    <Pressable
      role="button"
      aria-label={label}
      disabled={!store.pressEnable || !onPress}
      onPress={() => onPress?.(store.hasVideo)}
      style={({ pressed }) => [
        styles.square,
        { width: side, height: side },
        pressed && styles.pressed,
      ]}
    >
      {store.loadState === 'remotePicture' && (
        <RemoteImage
          uri={imageUrl}
          resizeMode="contain"
          style={rotatedStyle(style, snapRotation(props.configInfo))}
          // If there is a video, its first frame replaces the picture without a second attempt.
          maxAttempts={CommonUtils.isEmpty(videoUrl) ? 2 : 1}
          onLoad={() => store.loadImageSuccess()}
          onError={() => store.loadImageError()}
        />
      )}
      {store.loadState === 'snapshot' && (
        <RemoteImage
          uri={store.snapshotImageUrl}
          resizeMode="contain"
          // A snapshot is a frame of the video. Unlike the lock's pictures, it needs no rotation.
          style={style}
          onLoad={() => store.loadSnapshotImageSuccess()}
          onError={() => store.loadSnapshotImageError()}
        />
      )}
      {store.hasVideo && <PlayBadge />}
    </Pressable>
  );
});

/** Returns the style of a picture that has the given size after its rotation. */
function rotatedStyle({ width, height }: HttpVideoImageProps['style'], degrees: number) {
  return {
    ...(isSideways(degrees) ? { width: height, height: width } : { width, height }),
    transform: [{ rotate: `${degrees}deg` }],
  };
}

const styles = StyleSheet.create({
  square: { alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.55 },
});
