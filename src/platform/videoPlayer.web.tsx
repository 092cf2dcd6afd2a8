import { View } from 'react-native';
import { resolveUrl } from './resolveUrl';
import type { VideoPlayerProps } from './videoPlayer.types';

/** Plays a video from the start, with the browser's controls. */
export function VideoPlayer({ path, style, onEnd, onError }: VideoPlayerProps) {
  return (
    <View style={style}>
      {/* biome-ignore lint/a11y/useMediaCaption: the recordings of a lock have no captions. */}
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
