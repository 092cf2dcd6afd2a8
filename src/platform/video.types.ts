import type { StyleProp, ViewStyle } from 'react-native';

/** The channel in which the phone meets the lock or the visitor. */
export interface VideoChannel {
  readonly token: string;
  readonly name: string;
  /** ID of the phone in the channel. Each participant has a different one. */
  readonly userId: number;
}

/** A call in which the phone receives video and sound, but sends only sound. */
export interface VideoCall {
  /** Microphone and sound are muted at first. */
  muteMicrophone(muted: boolean): void;
  muteSound(muted: boolean): void;
  /** From 0.5 to 2; 1 is the natural voice. */
  setVoicePitch(pitch: number): void;
  /** Saves the current video frame of a participant as a JPEG. The folder must exist. */
  takeSnapshot(userId: number, filePath: string): void;
  /** Leaves the channel and releases the microphone. Only one call is possible at a time. */
  end(): void;
}

/** Events of a call. None is sent after `end`. */
export type VideoCallEvent =
  | { readonly type: 'joined' }
  /** Sent every two seconds during the call, even while the phone suspends timers. */
  | { readonly type: 'heartbeat' }
  /** The first video frame of a participant is ready. */
  | { readonly type: 'picture'; readonly userId: number }
  | { readonly type: 'left'; readonly userId: number }
  /** The connection is lost. The service reconnects automatically. */
  | { readonly type: 'reconnecting' }
  /** The connection works, for the first time or again. */
  | { readonly type: 'connected' }
  /** `filePath` is undefined if the snapshot failed. */
  | { readonly type: 'snapshot'; readonly filePath?: string };

export interface RemoteVideoViewProps {
  userId: number;
  style?: StyleProp<ViewStyle>;
}
