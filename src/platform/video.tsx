import { Platform } from 'react-native';
import {
  AudioProfileType,
  ChannelProfileType,
  ClientRoleType,
  createAgoraRtcEngine,
  RtcSurfaceView,
  VideoStreamType,
} from 'react-native-agora';
import type { RemotePictureProps, VideoCall, VideoCallHandlers } from './video.types';

export function openVideoCall(appId: string, handlers: VideoCallHandlers): VideoCall {
  const engine = createAgoraRtcEngine();
  const onIos = Platform.OS === 'ios';
  engine.initialize({ appId, channelProfile: ChannelProfileType.ChannelProfileLiveBroadcasting });
  engine.enableLocalAudio(true);
  engine.muteLocalAudioStream(true);
  engine.enableVideo();
  engine.enableLocalVideo(false);
  engine.setClientRole(ClientRoleType.ClientRoleBroadcaster);
  // The locks speak with the service's standard payload.
  engine.setParameters(JSON.stringify({ 'che.audio.custom_payload_type': 0 }));
  engine.setAudioProfile(AudioProfileType.AudioProfileMusicHighQualityStereo);
  // iPhones play the lock's sound too loud and record too softly.
  if (onIos) {
    engine.adjustPlaybackSignalVolume(30);
  }
  engine.adjustRecordingSignalVolume(onIos ? 250 : 100);
  engine.setRemoteDefaultVideoStreamType(VideoStreamType.VideoStreamLow);
  engine.setDefaultAudioRouteToSpeakerphone(true);
  engine.registerEventHandler({
    onJoinChannelSuccess: () => handlers.onJoined(),
    onLeaveChannel: () => handlers.onLeft(),
    onFirstRemoteVideoDecoded: (_, userId) => handlers.onPicture(userId),
    onUserOffline: (_, userId) => handlers.onUserOffline(userId),
    onConnectionStateChanged: (_, state) => handlers.onConnectionState(state),
    onSnapshotTaken: (_connection, _userId, filePath, _width, _height, errorCode) =>
      handlers.onSnapshot(filePath, errorCode),
  });
  return {
    get connectionState() {
      return engine.getConnectionState();
    },
    join: ({ token, name, userId }) => {
      engine.joinChannel(token, name, userId, { autoSubscribeAudio: false });
    },
    leave: () => {
      engine.leaveChannel();
    },
    muteMicrophone: (muted) => {
      engine.muteLocalAudioStream(muted);
    },
    muteSound: (muted) => {
      engine.muteAllRemoteAudioStreams(muted);
    },
    setVoicePitch: (pitch) => {
      engine.setLocalVoicePitch(pitch);
    },
    takeSnapshot: (userId, filePath) => {
      engine.takeSnapshot(userId, filePath);
    },
    release: () => {
      engine.removeAllListeners();
      engine.release();
    },
  };
}

/** The live picture of another side, above other pictures of the screen. */
export function RemotePicture({ userId, style }: RemotePictureProps) {
  return <RtcSurfaceView canvas={{ uid: userId }} style={style} zOrderMediaOverlay />;
}
