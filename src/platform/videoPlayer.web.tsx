import { View } from 'react-native';
import { resolveUrl } from './resolveUrl';
import type { VideoPlayerProps } from './videoPlayer.types';

/** Plays a video from its beginning, under the browser's own controls. */
export function VideoPlayer({ path, style, onEnd, onError }: VideoPlayerProps) {
  return (
    <View style={style}>
      {/* biome-ignore lint/a11y/useMediaCaption: what a lock records has no captions. */}
      <video
        src={resolveUrl(path)}
        autoPlay
        controls
        playsInline
        onEnded={onEnd}
        onError={onError}
        style={{ width: '100%', height: '100%', objectFit: 'contain' }}
      />
    </View>
  );
}
