import type { StyleProp, ViewStyle } from 'react-native';

/** Where the phone meets the other side. */
export interface VideoChannel {
  readonly token: string;
  readonly name: string;
  /** Of the phone; each side has a number of its own. */
  readonly userId: number;
}

/** A call in which the phone sees and hears the other side, and sends only sound. */
export interface VideoCall {
  /** Muted at first, as is the sound of the others. */
  muteMicrophone(muted: boolean): void;
  muteSound(muted: boolean): void;
  /** 1 is the natural voice; from 0.5 to 2. */
  setVoicePitch(pitch: number): void;
  /** Puts the present picture of another side into a JPEG file, whose folder must be there. */
  takeSnapshot(userId: number, filePath: string): void;
  /** Leaves the others and frees the microphone. There can be one call at a time. */
  end(): void;
}

/** What becomes of a call. None comes after its end. */
export type VideoCallEvent =
  | { readonly type: 'joined' }
  /** The call goes on. Comes every two seconds, also while a phone lets no timer run. */
  | { readonly type: 'heartbeat' }
  /** The first picture of another side can be shown. */
  | { readonly type: 'picture'; readonly userId: number }
  /** Another side has left. */
  | { readonly type: 'left'; readonly userId: number }
  /** The phone has lost its connection, and looks for it. */
  | { readonly type: 'reconnecting' }
  | { readonly type: 'connected' }
  /** Without a path there is none. */
  | { readonly type: 'snapshot'; readonly filePath?: string };

export interface RemoteVideoViewProps {
  /** Whose. */
  userId: number;
  style?: StyleProp<ViewStyle>;
}
