import type { VideoCallEvent } from '@platform/video.types';
import { facility, reactModule } from '../NativeModuleMock';

/** An operation's name ends with a mark of its own arguments. */
const nameOf = (operation: string) => operation.replace(/^[^_]+_|_[\da-f]+$/g, '');

interface Given {
  readonly context: { readonly appId: string };
  readonly token: string;
  readonly channelId: string;
  readonly uid: number;
  readonly mute: boolean;
  readonly filePath: string;
}

/** What the video service tells, in its own words. */
function told(news: VideoCallEvent): [event: string, data: object] {
  switch (news.type) {
    case 'joined':
      return ['onJoinChannelSuccess', {}];
    case 'heartbeat':
      return ['onRtcStats', {}];
    case 'picture':
      return ['onFirstRemoteVideoDecoded', { remoteUid: news.userId }];
    case 'left':
      return ['onUserOffline', { remoteUid: news.userId }];
    case 'reconnecting':
      return ['onConnectionStateChanged', { state: 4 }];
    case 'connected':
      return ['onConnectionStateChanged', { state: 3 }];
    case 'snapshot':
      return ['onSnapshotTaken', { filePath: news.filePath, errCode: news.filePath ? 0 : -1 }];
  }
}

/** react-native-agora: its one engine takes every operation as text, and answers so. */
export const calls = reactModule('AgoraRtcNg', (phone) => {
  const service = facility(phone, 'VideoCalls');
  let appId = '';
  let call = 0;
  service.addListener('news', ({ news }) => {
    const [event, data] = told(news);
    phone.emit('AgoraRtcNg:onEvent', {
      event: `RtcEngineEventHandler_${event}`,
      data: JSON.stringify(data),
      buffers: [],
    });
  });
  const operations: Record<string, ((given: Given) => unknown) | undefined> = {
    initialize: ({ context }) => {
      ({ appId } = context);
    },
    joinChannel: ({ token, channelId: name, uid: userId }) => {
      call += 1;
      return service.join(call, appId, { token, name, userId });
    },
    muteLocalAudioStream: ({ mute }) => call && service.mute(call, 'microphone', mute),
    muteAllRemoteAudioStreams: ({ mute }) => service.mute(call, 'sound', mute),
    takeSnapshot: ({ uid, filePath }) => service.takeSnapshot(call, uid, filePath),
    leaveChannel: () => service.end(call),
  };
  return {
    newIrisApiEngine: () => true,
    destroyIrisApiEngine: () => true,
    callApi({ funcName, params }: { funcName: string; params: string }) {
      operations[nameOf(funcName)]?.(JSON.parse(params));
      return JSON.stringify({ result: 0 });
    },
  };
});
