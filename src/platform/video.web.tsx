import { View } from 'react-native';
import { reachable } from './resolveUrl';
import { simulatedFacility } from './simulated/facilities';
import type { LivePictureProps, VideoCall, VideoChannel, VideoNews } from './video.types';

const phone = simulatedFacility('VideoCalls');

let calls = 0;
/** What the others show, by their numbers. */
const pictures = new Map<number, string>();

/** Meets the others in a channel of the simulated video service, where `appId` names this app. */
export function joinVideoCall(
  appId: string,
  channel: VideoChannel,
  hear: (news: VideoNews) => void,
): VideoCall {
  calls += 1;
  const id = calls;
  const stopHearing = phone.addListener('news', ({ call, news, picture }) => {
    if (call !== id) {
      return;
    }
    if (news.what === 'picture') {
      pictures.set(news.userId, picture ?? '');
    }
    hear(news);
  });
  phone.join(id, appId, channel);
  return {
    muteMicrophone: (muted) => phone.mute(id, 'microphone', muted),
    muteSound: (muted) => phone.mute(id, 'sound', muted),
    setVoicePitch: (pitch) => phone.setVoicePitch(id, pitch),
    takeSnapshot: (userId, filePath) => phone.takeSnapshot(id, userId, filePath),
    end: () => {
      stopHearing();
      phone.end(id);
    },
  };
}

/** What another side of the call shows: a drawing that moves. */
export function LivePicture({ userId, style }: LivePictureProps) {
  return (
    <View style={style}>
      <img
        src={reachable(pictures.get(userId) ?? '')}
        alt=""
        style={{ width: '100%', height: '100%', objectFit: 'cover' }}
      />
    </View>
  );
}
