import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { resolveUrl } from './resolveUrl';
import type { VideoPlayerProps } from './videoPlayer.types';

/** Plays a video from the start, with the phone's controls. */
export function VideoPlayer({ path, style, onEnd, onError }: VideoPlayerProps) {
  const player = useVideoPlayer(resolveUrl(path), (newPlayer) => newPlayer.play());
  useEventListener(player, 'playToEnd', onEnd);
  useEventListener(player, 'statusChange', ({ status }) => {
    if (status === 'error') {
      onError();
    }
  });
  return <VideoView player={player} contentFit="contain" style={style} />;
}
