import { View } from 'react-native';
import { resolveUrl } from './resolveUrl';
import { simulatedFacility } from './simulated/facilities';
import type { RemoteVideoViewProps, VideoCall, VideoCallEvent, VideoChannel } from './video.types';

const phone = simulatedFacility('VideoCalls');

let lastId = 0;
/** Picture URLs by user ID of the participants. */
const pictures = new Map<number, string>();

/** Joins a channel of the simulated video service. `appId` identifies this app there. */
export function joinVideoCall(
  appId: string,
  channel: VideoChannel,
  onEvent: (news: VideoCallEvent) => void,
): VideoCall {
  lastId += 1;
  const id = lastId;
  const stopListening = phone.addListener('news', ({ call, news, picture }) => {
    if (call !== id) {
      return;
    }
    if (news.type === 'picture') {
      pictures.set(news.userId, picture ?? '');
    }
    onEvent(news);
  });
  phone.join(id, appId, channel);
  return {
    muteMicrophone: (muted) => phone.mute(id, 'microphone', muted),
    muteSound: (muted) => phone.mute(id, 'sound', muted),
    setVoicePitch: (pitch) => phone.setVoicePitch(id, pitch),
    takeSnapshot: (userId, filePath) => phone.takeSnapshot(id, userId, filePath),
    end: () => {
      stopListening();
      phone.end(id);
    },
  };
}

/** Shows another participant as an animated drawing. */
export function RemoteVideoView({ userId, style }: RemoteVideoViewProps) {
  return (
    <View style={style}>
      <img
        src={resolveUrl(pictures.get(userId) ?? '')}
        alt=""
        style={{ width: '100%', height: '100%', objectFit: 'cover' }}
      />
    </View>
  );
}
