import type { VideoCallEvent, VideoChannel } from '@platform/video.types';
import { findCameraPicture } from '../cloud/doorCameras';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/**
 * Faults of video calls. `late`: joining takes 8 s. `dark`: no picture. `dead`: joining never succeeds.
 * `gone`: the lock leaves the call.
 */
export type VideoTrouble = 'none' | 'late' | 'dark' | 'dead' | 'gone';

export const videoTrouble = perWorld((): { current: VideoTrouble } => ({ current: 'none' }));

const CHECK_INTERVAL_MS = 100;
const JOIN_DELAY_MS = 200;
const LATE_JOIN_DELAY_MS = 8000;
const PICTURE_DELAY_MS = 300;
const HEARTBEAT_INTERVAL_MS = 2000;

const LOCK_PARTICIPANT_ID = 1;

type Report = (event: VideoCallEvent, picture?: string) => void;

/** A video call between the phone and a lock. Reports changes to the app like the real video service. */
export class VideoCall {
  /** `microphone`: the visitor hears the user. `sound`: the user hears the visitor. */
  readonly isHeard = { microphone: false, sound: false };
  private readonly startTime: number;
  private joinTime: number | undefined;
  private lastHeartbeat = 0;
  private isConnected = true;
  private isPictureShown = false;
  private stop: () => void = () => undefined;

  constructor(
    private readonly world: World,
    private readonly channel: VideoChannel,
    private readonly report: Report,
  ) {
    this.startTime = world.clock.now();
    this.scheduleCheck();
  }

  get hasPicture(): boolean {
    return this.isPictureShown && this.isConnected;
  }

  end() {
    this.stop();
  }

  private scheduleCheck() {
    this.stop = this.world.clock.schedule(CHECK_INTERVAL_MS, () => {
      if (this.joinTime === undefined) {
        this.join();
      } else {
        this.sendHeartbeat();
        this.checkPhone();
        this.checkLock(this.joinTime);
      }
      this.scheduleCheck();
    });
  }

  private join() {
    const { current: trouble } = videoTrouble(this.world);
    const { clock, phone } = this.world;
    const delay = trouble === 'late' ? LATE_JOIN_DELAY_MS : JOIN_DELAY_MS;
    if (phone.online && trouble !== 'dead' && clock.now() >= this.startTime + delay) {
      this.joinTime = clock.now();
      this.report({ type: 'joined' });
    }
  }

  private sendHeartbeat() {
    const now = this.world.clock.now();
    if (now >= this.lastHeartbeat + HEARTBEAT_INTERVAL_MS) {
      this.lastHeartbeat = now;
      this.report({ type: 'heartbeat' });
    }
  }

  private checkPhone() {
    const { online } = this.world.phone;
    if (online !== this.isConnected) {
      this.isConnected = online;
      this.report({ type: online ? 'connected' : 'reconnecting' });
    }
  }

  private checkLock(joinTime: number) {
    const { current: trouble } = videoTrouble(this.world);
    // Undefined while the lock isn't in the call.
    const pictureUrl = trouble === 'gone' ? undefined : findCameraPicture(this.world, this.channel);
    if (this.isPictureShown && !pictureUrl) {
      this.isPictureShown = false;
      this.report({ type: 'left', userId: LOCK_PARTICIPANT_ID });
    } else if (
      !this.isPictureShown &&
      pictureUrl &&
      trouble !== 'dark' &&
      this.isConnected &&
      this.world.clock.now() >= joinTime + PICTURE_DELAY_MS
    ) {
      this.isPictureShown = true;
      this.report({ type: 'picture', userId: LOCK_PARTICIPANT_ID }, pictureUrl);
    }
  }
}
