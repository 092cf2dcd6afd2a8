import { View } from 'react-native';
import { resolveUrl } from './resolveUrl';
import { simulatedFacility } from './simulated/facilities';
import type { RemoteVideoViewProps, VideoCall, VideoCallEvent, VideoChannel } from './video.types';

const phone = simulatedFacility('VideoCalls');

let lastId = 0;
/** Picture URLs by user ID of the participants. */
const pictures = new Map<number, string>();

export function joinVideoCall(
  appId: string,
  channel: VideoChannel,
  onEvent: (event: VideoCallEvent) => void,
): VideoCall {
  lastId += 1;
  const id = lastId;
  const stopListening = phone.addListener('news', ({ call: callId, news: event, picture }) => {
    if (callId !== id) {
      return;
    }
    if (event.type === 'picture') {
      pictures.set(event.userId, picture ?? '');
    }
    onEvent(event);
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
