import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { files } from '@platform/files';
import { joinVideoCall } from '@platform/video';
import type { VideoCall, VideoCallEvent, VideoChannel } from '@platform/video.types';
import { action, actionBound, observable } from 'mobx';

/** The number under which every lock joins. Others in the channel are phones of the family. */
export const LOCK_USER_ID = 1;

/** In milliseconds. */
const JOIN_TIMEOUT_MS = 15_000;
const PICTURE_TIMEOUT_MS = 30_000;
const RECONNECT_TIMEOUT_MS = 20_000;
const RETURN_TIMEOUT_MS = 4_000;

/** What never came about, or who is gone. */
export type VideoFailure = 'join' | 'picture' | 'phone' | 'lock';

interface VideoLinkListener {
  onJoined?(): void;
  onPicture?(): void;
  /** Every two seconds, also while a phone lets no timer run. */
  onPulse?(): void;
  /** The link stays as it is; the follower ends it. */
  onVideoFailure(what: VideoFailure): void;
}

/**
 * The phone sees and hears a door, and is heard there. It ends once: with its screen, when somebody ends
 * it, or when another one begins, which its follower is told.
 */
export class VideoLink {
  private static current: VideoLink | undefined;

  @observable accessor hasPicture = false;
  /** The phone is cut off, and the picture stands still. */
  @observable accessor isReconnecting = false;
  /** As the user wants both. Nobody is heard before there is a picture. */
  @observable accessor isMicrophoneOn = false;
  @observable accessor isSoundOn = false;
  /** How high the user's voice sounds at the door; 1 is their own. */
  @observable accessor pitch = 1;

  private call: VideoCall | undefined;
  private endOnce: () => void = () => undefined;
  private stopReconnecting: () => void = () => undefined;
  private resolveSnapshot: (filePath?: string) => void = () => undefined;
  private hasJoined = false;
  private isHidden = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly listener: VideoLinkListener,
  ) {}

  get hasBegun(): boolean {
    return this.call !== undefined;
  }

  begin(channel: Pick<VideoChannel, 'token' | 'name'>): void {
    const former = VideoLink.current;
    former?.end();
    former?.listener.onVideoFailure('phone');
    VideoLink.current = this;
    const userId = Number(Config.getInstance().getUserId());
    this.call = joinVideoCall(settings.agoraAppId, { ...channel, userId }, (news) =>
      this.handleEvent(news),
    );
    this.endOnce = this.store.untilUnmount(() => this.close());
    this.failAfter(JOIN_TIMEOUT_MS, () => this.hasJoined, 'join');
    this.failAfter(PICTURE_TIMEOUT_MS, () => this.hasPicture, 'picture');
  }

  end(): void {
    this.endOnce();
  }

  @actionBound setSound(isOn: boolean): void {
    this.isSoundOn = isOn;
    this.apply();
  }

  @actionBound setMicrophone(isOn: boolean): void {
    this.isMicrophoneOn = isOn;
    this.apply();
  }

  @actionBound setPitch(pitch: number): void {
    this.pitch = pitch;
    this.call?.setVoicePitch(pitch);
  }

  /** Behind other apps nobody is heard either. The user then finds both as they had chosen. */
  setHidden(isHidden: boolean): void {
    this.isHidden = isHidden;
    this.apply();
  }

  /** Nobody is heard any more, on either side. The picture stays. */
  silence(): void {
    this.setMicrophone(false);
    this.setSound(false);
  }

  /** Gives a file, or nothing when there is no picture to be had. */
  async takeSnapshot(): Promise<string | undefined> {
    const folder = AppFilePaths.VIDEO_STREAM_SCREENSHOT_PATH;
    await files.createFolder(folder);
    return new Promise((resolve) => {
      this.resolveSnapshot = resolve;
      if (this.call) {
        this.call.takeSnapshot(LOCK_USER_ID, `${folder}/${Date.now()}.jpg`);
      } else {
        resolve(undefined);
      }
    });
  }

  @action private handleEvent(news: VideoCallEvent) {
    switch (news.type) {
      case 'joined':
        this.hasJoined = true;
        this.listener.onJoined?.();
        break;
      case 'heartbeat':
        this.listener.onPulse?.();
        break;
      case 'picture':
        if (news.userId === LOCK_USER_ID && !this.hasPicture) {
          this.hasPicture = true;
          this.apply();
          this.listener.onPicture?.();
        }
        break;
      case 'left':
        if (news.userId === LOCK_USER_ID) {
          this.failAfter(RETURN_TIMEOUT_MS, () => false, 'lock');
        }
        break;
      case 'reconnecting':
        this.isReconnecting = true;
        this.stopReconnecting();
        this.stopReconnecting = this.failAfter(RECONNECT_TIMEOUT_MS, () => false, 'phone');
        break;
      case 'connected':
        this.isReconnecting = false;
        this.stopReconnecting();
        break;
      case 'snapshot':
        this.resolveSnapshot(news.filePath);
    }
  }

  /** The link breaks down unless something is so after a while. */
  private failAfter(milliseconds: number, isSo: () => boolean, what: VideoFailure) {
    const { call } = this;
    return this.store.runAfter(milliseconds, () => {
      if (call && call === this.call && !isSo()) {
        this.listener.onVideoFailure(what);
      }
    });
  }

  private apply() {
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
