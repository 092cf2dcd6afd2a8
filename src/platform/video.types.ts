import type { StyleProp, ViewStyle } from 'react-native';

/** A call in which the phone sees and hears the other side, and sends only sound. */
export interface VideoCall {
  /** 1 disconnected, 2 connecting, 3 connected, 4 reconnecting, 5 failed. */
  readonly connectionState: number;
  /** The sound of the others is muted until `muteSound(false)`. */
  join(channel: { token: string; name: string; userId: number }): void;
  leave(): void;
  /** Muted at first. */
  muteMicrophone(muted: boolean): void;
  muteSound(muted: boolean): void;
  /** 1 is the natural voice; from 0.5 to 2. */
  setVoicePitch(pitch: number): void;
  /** The outcome comes as `onSnapshot`. */
  takeSnapshot(userId: number, filePath: string): void;
  /** Ends the engine. There can be one call at a time. */
  release(): void;
}

export interface VideoCallHandlers {
  onJoined(): void;
  onLeft(): void;
  /** The first picture of another side can be shown. */
  onPicture(userId: number): void;
  onUserOffline(userId: number): void;
  onConnectionState(state: number): void;
  /** `errorCode` 0 is success. */
  onSnapshot(filePath: string, errorCode: number): void;
}

export interface RemotePictureProps {
  userId: number;
  style?: StyleProp<ViewStyle>;
}
