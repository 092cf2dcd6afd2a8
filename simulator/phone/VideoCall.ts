import type { VideoCallEvent, VideoChannel } from '@platform/video.types';
import { findCameraPicture } from '../cloud/doorCameras';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** How the locks behave in video calls, as the person wants it. */
export type VideoTrouble = 'none' | 'late' | 'dark' | 'dead' | 'gone';

export const videoTrouble = perWorld((): { now: VideoTrouble } => ({ now: 'none' }));

/** Milliseconds between two looks at how things stand. */
const CHECK_INTERVAL_MS = 100;
const JOIN_DELAY_MS = 200;
const LATE_JOIN_DELAY_MS = 8000;
const PICTURE_DELAY_MS = 300;
/** Between two statistics of the service. */
const STATISTICS_INTERVAL_MS = 2000;

/** The number under which each lock joins. */
const LOCK_USER_ID = 1;

type Tell = (news: VideoCallEvent, picture?: string) => void;

/** A call in which the phone meets a lock. The video service tells the app whatever changes. */
export class VideoCall {
  /** Whether the door hears the phone, and the other way round. */
  readonly isHeard = { microphone: false, sound: false };
  private readonly start: number;
  private joined: number | undefined;
  private told = 0;
  private isConnected = true;
  private isSeen = false;
  private stop: () => void = () => undefined;

  constructor(
    private readonly world: World,
    private readonly channel: VideoChannel,
    private readonly tell: Tell,
  ) {
    this.start = world.clock.now();
    this.watch();
  }

  get hasPicture(): boolean {
    return this.isSeen && this.isConnected;
  }

  end() {
    this.stop();
  }

  private watch() {
    this.stop = this.world.clock.schedule(CHECK_INTERVAL_MS, () => {
      if (this.joined === undefined) {
        this.join();
      } else {
        this.tellStatistics();
        this.followPhone();
        this.followLock(this.joined);
      }
      this.watch();
    });
  }

  private join() {
    const { now: trouble } = videoTrouble(this.world);
    const { clock, phone } = this.world;
    const wait = trouble === 'late' ? LATE_JOIN_DELAY_MS : JOIN_DELAY_MS;
    if (phone.online && trouble !== 'dead' && clock.now() >= this.start + wait) {
      this.joined = clock.now();
      this.tell({ type: 'joined' });
    }
  }

  private tellStatistics() {
    const now = this.world.clock.now();
    if (now >= this.told + STATISTICS_INTERVAL_MS) {
      this.told = now;
      this.tell({ type: 'heartbeat' });
    }
  }

  private followPhone() {
    const { online } = this.world.phone;
    if (online !== this.isConnected) {
      this.isConnected = online;
      this.tell({ type: online ? 'connected' : 'reconnecting' });
    }
  }

  private followLock(joined: number) {
    const { now: trouble } = videoTrouble(this.world);
    const camera = trouble === 'gone' ? undefined : findCameraPicture(this.world, this.channel);
    if (this.isSeen && !camera) {
      this.isSeen = false;
      this.tell({ type: 'left', userId: LOCK_USER_ID });
    } else if (
      !this.isSeen &&
      camera &&
      trouble !== 'dark' &&
      this.isConnected &&
      this.world.clock.now() >= joined + PICTURE_DELAY_MS
    ) {
      this.isSeen = true;
      this.tell({ type: 'picture', userId: LOCK_USER_ID }, camera);
    }
  }
}
