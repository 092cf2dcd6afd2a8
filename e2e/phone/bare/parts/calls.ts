/*
 * Translates between the simulated phone's video call service and the JSON protocol of
 * react-native-agora. Operations arrive in `callApi` as a function name and a JSON string, are
 * looked up in `operations` and run against the service. News from the service goes the other way:
 * `toSdkEvent` picks the event name and data, and the listener emits them with the data as JSON.
 * The operations share `appId` and `callId`, so `initialize` has to run before `joinChannel`, and
 * `joinChannel` before the operations that refer to a call.
 */
import type { VideoCallEvent } from '@platform/video.types';
import { facility, reactModule } from '../NativeModuleMock';

/** Removes the class and the hash: "RtcEngine_joinChannel_cdbb747" becomes "joinChannel". */
const toOperationName = (operation: string) => operation.replace(/^[^_]+_|_[\da-f]+$/g, '');

interface Params {
  readonly context: { readonly appId: string };
  readonly token: string;
  readonly channelId: string;
  readonly uid: number;
  readonly mute: boolean;
  readonly filePath: string;
}

/** Converts an event of the simulated phone to an event of react-native-agora. */
function toSdkEvent(callEvent: VideoCallEvent): [event: string, data: object] {
  switch (callEvent.type) {
    case 'joined':
      return ['onJoinChannelSuccess', {}];
    case 'heartbeat':
      return ['onRtcStats', {}];
    case 'picture':
      return ['onFirstRemoteVideoDecoded', { remoteUid: callEvent.userId }];
    case 'left':
      return ['onUserOffline', { remoteUid: callEvent.userId }];
    case 'reconnecting':
      return ['onConnectionStateChanged', { state: 4 }];
    case 'connected':
      return ['onConnectionStateChanged', { state: 3 }];
    case 'snapshot':
      // A snapshot without a file path is reported as failed, with `errCode` -1. With a path, the
      // code is 0.
      return [
        'onSnapshotTaken',
        { filePath: callEvent.filePath, errCode: callEvent.filePath ? 0 : -1 },
      ];
  }
}

/** Mocks react-native-agora, which sends every operation as JSON to the same function. */
export const calls = reactModule('AgoraRtcNg', (phone) => {
  const service = facility(phone, 'VideoCalls');
  let appId = '';
  let callId = 0;
  service.addListener('news', ({ news: callEvent }) => {
    const [event, data] = toSdkEvent(callEvent);
    phone.emit('AgoraRtcNg:onEvent', {
      event: `RtcEngineEventHandler_${event}`,
      data: JSON.stringify(data),
      buffers: [],
    });
  });
  const operations: Record<string, ((params: Params) => unknown) | undefined> = {
    initialize: ({ context }) => {
      ({ appId } = context);
    },
    joinChannel: ({ token, channelId: name, uid: userId }) => {
      // The first call gets ID 1, so 0 means that no call was joined yet. The ID stays set after
      // `leaveChannel`, until the next join replaces it.
      callId += 1;
      return service.join(callId, appId, { token, name, userId });
    },
    // The app also mutes the microphone before it joins the first call.
    muteLocalAudioStream: ({ mute }) => callId && service.mute(callId, 'microphone', mute),
    muteAllRemoteAudioStreams: ({ mute }) => service.mute(callId, 'sound', mute),
    takeSnapshot: ({ uid, filePath }) => service.takeSnapshot(callId, uid, filePath),
    leaveChannel: () => service.end(callId),
  };
  return {
    newIrisApiEngine: () => true,
    destroyIrisApiEngine: () => true,
    callApi({ funcName, params }: { funcName: string; params: string }) {
      // An operation that isn't in the table is skipped, and the caller still gets result 0.
      operations[toOperationName(funcName)]?.(JSON.parse(params));
      return JSON.stringify({ result: 0 });
    },
  };
});
