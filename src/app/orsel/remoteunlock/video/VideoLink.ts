import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { files } from '@platform/files';
import { joinVideoCall } from '@platform/video';
import type { VideoCall, VideoCallEvent, VideoChannel } from '@platform/video.types';
import { action, actionBound, observable } from 'mobx';

/** Every lock joins its video calls as the participant with this ID. Other participants are phones. */
export const LOCK_PARTICIPANT_ID = 1;

const JOIN_TIMEOUT_MS = 15_000;
const PICTURE_TIMEOUT_MS = 30_000;
const RECONNECT_TIMEOUT_MS = 20_000;
/**
 * When a visit ends, the lock may leave the call before the app knows the outcome. During this delay, the
 * outcome can still arrive.
 */
const LOCK_LEFT_DELAY_MS = 4_000;

/**
 * `join` and `picture`: there was no connection or no picture in time. `phone`: the phone has lost the
 * connection or begun another call. `lock`: the lock has left the call.
 */
export type VideoFailure = 'join' | 'picture' | 'phone' | 'lock';

interface VideoLinkListener {
  onJoined?(): void;
  onPicture?(): void;
  /** Called every two seconds, even while timers are suspended. */
  onHeartbeat?(): void;
  /** The call stays open after a failure until the listener calls `end`. */
  onVideoFailure(failure: VideoFailure): void;
}

/**
 * Video call between the phone and a lock. It ends when its screen closes. When another call begins, the
 * previous one ends too, and its listener gets a failure.
 */
export class VideoLink {
  private static current: VideoLink | undefined;

  @observable accessor hasPicture = false;
  /** True while the phone is disconnected. The last picture stays. */
  @observable accessor isReconnecting = false;
  /** Microphone and sound as the user has set them. Both are muted until there is a picture. */
  @observable accessor isMicrophoneOn = false;
  @observable accessor isSoundOn = false;
  /** Pitch of the user's voice at the door; 1 is unchanged. */
  @observable accessor pitch = 1;

  private call: VideoCall | undefined;
  private closeOnce: () => void = () => undefined;
  private cancelReconnectTimeout: () => void = () => undefined;
  private resolveSnapshot: (filePath?: string) => void = () => undefined;
  private hasJoined = false;
  private isHidden = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly listener: VideoLinkListener,
  ) {}

  get isOpen(): boolean {
    return this.call !== undefined;
  }

  begin(channel: Pick<VideoChannel, 'token' | 'name'>): void {
    const previous = VideoLink.current;
    previous?.end();
    previous?.listener.onVideoFailure('phone');
    VideoLink.current = this;
    const userId = Number(Config.getInstance().getUserId());
    this.call = joinVideoCall(settings.agoraAppId, { ...channel, userId }, (event) =>
      this.handleEvent(event),
    );
    this.closeOnce = this.store.addCleanup(() => this.close());
    this.failAfter(JOIN_TIMEOUT_MS, () => this.hasJoined, 'join');
    this.failAfter(PICTURE_TIMEOUT_MS, () => this.hasPicture, 'picture');
  }

  end(): void {
    this.closeOnce();
  }

  @actionBound setSound(isOn: boolean): void {
    this.isSoundOn = isOn;
    this.applyMuting();
  }

  @actionBound setMicrophone(isOn: boolean): void {
    this.isMicrophoneOn = isOn;
    this.applyMuting();
  }

  @actionBound setPitch(pitch: number): void {
    this.pitch = pitch;
    this.call?.setVoicePitch(pitch);
  }

  /** Mutes both sides while the screen is hidden. */
  setHidden(isHidden: boolean): void {
    this.isHidden = isHidden;
    this.applyMuting();
  }

  silence(): void {
    this.setMicrophone(false);
    this.setSound(false);
  }

  /** Resolves to the path of the file, or to undefined if there is no picture. */
  async takeSnapshot(): Promise<string | undefined> {
    const folder = AppFilePaths.VIDEO_STREAM_SCREENSHOT_PATH;
    await files.createFolder(folder);
    return new Promise((resolve) => {
      this.resolveSnapshot = resolve;
      if (this.call) {
        this.call.takeSnapshot(LOCK_PARTICIPANT_ID, `${folder}/${Date.now()}.jpg`);
      } else {
        resolve(undefined);
      }
    });
  }

  @action private handleEvent(event: VideoCallEvent) {
    switch (event.type) {
      case 'joined':
        this.hasJoined = true;
        this.listener.onJoined?.();
        break;
      case 'heartbeat':
        this.listener.onHeartbeat?.();
        break;
      case 'picture':
        if (event.userId === LOCK_PARTICIPANT_ID && !this.hasPicture) {
          this.hasPicture = true;
          this.applyMuting();
          this.listener.onPicture?.();
        }
        break;
      case 'left':
        if (event.userId === LOCK_PARTICIPANT_ID) {
          this.failAfter(LOCK_LEFT_DELAY_MS, () => false, 'lock');
        }
        break;
      case 'reconnecting':
        this.isReconnecting = true;
        this.cancelReconnectTimeout();
        this.cancelReconnectTimeout = this.failAfter(RECONNECT_TIMEOUT_MS, () => false, 'phone');
        break;
      case 'connected':
        this.isReconnecting = false;
        this.cancelReconnectTimeout();
        break;
      case 'snapshot':
        this.resolveSnapshot(event.filePath);
    }
  }

  /** Reports a failure unless `hasSucceeded` returns true after the delay. */
  private failAfter(milliseconds: number, hasSucceeded: () => boolean, failure: VideoFailure) {
    const { call } = this;
    return this.store.runAfter(milliseconds, () => {
      if (call && call === this.call && !hasSucceeded()) {
        this.listener.onVideoFailure(failure);
      }
    });
  }

  private applyMuting() {
    const isSilent = !this.hasPicture || this.isHidden;
    this.call?.muteMicrophone(isSilent || !this.isMicrophoneOn);
    this.call?.muteSound(isSilent || !this.isSoundOn);
  }

  @action private close() {
    this.call?.end();
    this.call = undefined;
    this.hasPicture = false;
    this.resolveSnapshot();
    if (VideoLink.current === this) {
      VideoLink.current = undefined;
    }
  }
}
