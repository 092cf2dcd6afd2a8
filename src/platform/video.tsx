import { Platform } from 'react-native';
import {
  AudioProfileType,
  ChannelProfileType,
  ClientRoleType,
  ConnectionStateType,
  createAgoraRtcEngine,
  type IRtcEngine,
  RtcSurfaceView,
  VideoStreamType,
} from 'react-native-agora';
import type { RemoteVideoViewProps, VideoCall, VideoCallEvent, VideoChannel } from './video.types';

/** Joins a channel of the video service. `appId` identifies this app there. */
export function joinVideoCall(
  appId: string,
  { token, name, userId }: VideoChannel,
  onEvent: (event: VideoCallEvent) => void,
): VideoCall {
  const engine = createAgoraRtcEngine();
  configure(engine, appId);
  engine.registerEventHandler({
    onJoinChannelSuccess: () => onEvent({ type: 'joined' }),
    onRtcStats: () => onEvent({ type: 'heartbeat' }),
    onFirstRemoteVideoDecoded: (_, participantId) =>
      onEvent({ type: 'picture', userId: participantId }),
    onUserOffline: (_, participantId) => onEvent({ type: 'left', userId: participantId }),
    onConnectionStateChanged: (_, state) => {
      if (state === ConnectionStateType.ConnectionStateReconnecting) {
        onEvent({ type: 'reconnecting' });
      } else if (state === ConnectionStateType.ConnectionStateConnected) {
        onEvent({ type: 'connected' });
      }
    },
    onSnapshotTaken: (_connection, _userId, filePath, _width, _height, errorCode) =>
      onEvent({ type: 'snapshot', filePath: errorCode === 0 ? filePath : undefined }),
  });
  // Starts without sound. `muteSound(false)` turns it on.
  engine.joinChannel(token, name, userId, { autoSubscribeAudio: false });
  return {
    muteMicrophone: (muted) => {
      engine.muteLocalAudioStream(muted);
    },
    muteSound: (muted) => {
      engine.muteAllRemoteAudioStreams(muted);
    },
    setVoicePitch: (pitch) => {
      engine.setLocalVoicePitch(pitch);
    },
    takeSnapshot: (participantId, filePath) => {
      engine.takeSnapshot(participantId, filePath);
    },
    end: () => {
      engine.removeAllListeners();
      engine.leaveChannel();
      // Releases synchronously. Otherwise the next call might begin before this one has ended.
      engine.release(true);
    },
  };
}

function configure(engine: IRtcEngine, appId: string) {
  const isIos = Platform.OS === 'ios';
  engine.initialize({ appId, channelProfile: ChannelProfileType.ChannelProfileLiveBroadcasting });
  engine.enableLocalAudio(true);
  engine.muteLocalAudioStream(true);
  engine.enableVideo();
  engine.enableLocalVideo(false);
  engine.setClientRole(ClientRoleType.ClientRoleBroadcaster);
  // A private setting of the video service: the audio format of the locks.
  engine.setParameters(JSON.stringify({ 'che.audio.custom_payload_type': 0 }));
  engine.setAudioProfile(AudioProfileType.AudioProfileMusicHighQualityStereo);
  // iPhones play the lock's sound too loud and record too quietly.
  if (isIos) {
    engine.adjustPlaybackSignalVolume(30);
  }
  engine.adjustRecordingSignalVolume(isIos ? 250 : 100);
  engine.setRemoteDefaultVideoStreamType(VideoStreamType.VideoStreamLow);
  engine.setDefaultAudioRouteToSpeakerphone(true);
}

/** Shows the video of another participant, in front of other video views. */
export function RemoteVideoView({ userId, style }: RemoteVideoViewProps) {
  return <RtcSurfaceView canvas={{ uid: userId }} style={style} zOrderMediaOverlay />;
}
