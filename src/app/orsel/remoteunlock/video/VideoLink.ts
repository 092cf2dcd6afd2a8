import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { files } from '@platform/files';
import { joinVideoCall } from '@platform/video';
import type { VideoCall, VideoChannel, VideoNews } from '@platform/video.types';
import { action, actionBound, observable } from 'mobx';

/** The number under which every lock joins. Others in the channel are phones of the family. */
export const LOCK = 1;

/** In milliseconds. */
const TO_JOIN = 15_000;
const TO_PICTURE = 30_000;
const TO_RECONNECT = 20_000;
const TO_RETURN = 4_000;

/** What never came about, or who is gone. */
export type Breakdown = 'join' | 'picture' | 'phone' | 'lock';

interface Follower {
  onJoined?(): void;
  onPicture?(): void;
  /** Every two seconds, also while a phone lets no timer run. */
  onPulse?(): void;
  /** The link stays as it is; the follower ends it. */
  onBroken(what: Breakdown): void;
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
  @observable accessor microphone = false;
  @observable accessor sound = false;
  /** How high the user's voice sounds at the door; 1 is their own. */
  @observable accessor pitch = 1;

  private call: VideoCall | undefined;
  private endOnce: () => void = () => undefined;
  private stopReconnecting: () => void = () => undefined;
  private giveSnapshot: (filePath?: string) => void = () => undefined;
  private hasJoined = false;
  private isHidden = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly follower: Follower,
  ) {}

  get hasBegun(): boolean {
    return this.call !== undefined;
  }

  begin(channel: Pick<VideoChannel, 'token' | 'name'>): void {
    const former = VideoLink.current;
    former?.end();
    former?.follower.onBroken('phone');
    VideoLink.current = this;
    const userId = Number(Config.getInstance().getUserId());
    this.call = joinVideoCall(settings.agoraAppId, { ...channel, userId }, (news) =>
      this.hear(news),
    );
    this.endOnce = this.store.untilUnmount(() => this.close());
    this.unless(TO_JOIN, () => this.hasJoined, 'join');
    this.unless(TO_PICTURE, () => this.hasPicture, 'picture');
  }

  end(): void {
    this.endOnce();
  }

  @actionBound setSound(isOn: boolean): void {
    this.sound = isOn;
    this.apply();
  }

  @actionBound setMicrophone(isOn: boolean): void {
    this.microphone = isOn;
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
      this.giveSnapshot = resolve;
      if (this.call) {
        this.call.takeSnapshot(LOCK, `${folder}/${Date.now()}.jpg`);
      } else {
        resolve(undefined);
      }
    });
  }

  @action private hear(news: VideoNews) {
    switch (news.what) {
      case 'joined':
        this.hasJoined = true;
        this.follower.onJoined?.();
        break;
      case 'pulse':
        this.follower.onPulse?.();
        break;
      case 'picture':
        if (news.userId === LOCK && !this.hasPicture) {
          this.hasPicture = true;
          this.apply();
          this.follower.onPicture?.();
        }
        break;
      case 'left':
        if (news.userId === LOCK) {
          this.unless(TO_RETURN, () => false, 'lock');
        }
        break;
      case 'reconnecting':
        this.isReconnecting = true;
        this.stopReconnecting();
        this.stopReconnecting = this.unless(TO_RECONNECT, () => false, 'phone');
        break;
      case 'connected':
        this.isReconnecting = false;
        this.stopReconnecting();
        break;
      case 'snapshot':
        this.giveSnapshot(news.filePath);
    }
  }

  /** The link breaks down unless something is so after a while. */
  private unless(milliseconds: number, isSo: () => boolean, what: Breakdown) {
    const { call } = this;
    return this.store.after(milliseconds, () => {
      if (call && call === this.call && !isSo()) {
        this.follower.onBroken(what);
      }
    });
  }

  private apply() {
    const isSilent = !this.hasPicture || this.isHidden;
    this.call?.muteMicrophone(isSilent || !this.microphone);
    this.call?.muteSound(isSilent || !this.sound);
  }

  @action private close() {
    this.call?.end();
    this.call = undefined;
    this.hasPicture = false;
    this.giveSnapshot();
    if (VideoLink.current === this) {
      VideoLink.current = undefined;
    }
  }
}
