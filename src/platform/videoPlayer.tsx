import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { resolveUrl } from './resolveUrl';
import type { VideoPlayerProps } from './videoPlayer.types';

/** Plays a video from its beginning, under the phone's own controls. */
export function VideoPlayer({ path, style, onEnd, onError }: VideoPlayerProps) {
  const player = useVideoPlayer(resolveUrl(path), (ready) => ready.play());
  useEventListener(player, 'playToEnd', onEnd);
  useEventListener(player, 'statusChange', ({ status }) => {
    if (status === 'error') {
      onError();
    }
  });
  return <VideoView player={player} contentFit="contain" style={style} />;
}
