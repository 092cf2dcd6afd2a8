import type { VideoChannel, VideoNews } from '@platform/video.types';
import { cameraIn } from '../cloud/doorCameras';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** How the locks behave in video calls, as the person wants it. */
export type VideoTrouble = 'none' | 'late' | 'dark' | 'dead' | 'gone';

export const videoTrouble = perWorld((): { now: VideoTrouble } => ({ now: 'none' }));

/** Milliseconds between two looks at how things stand. */
const PULSE = 100;
const TO_JOIN = 200;
const TO_JOIN_LATE = 8000;
const TO_PICTURE = 300;
/** Between two statistics of the service. */
const TO_STATISTICS = 2000;

/** The number under which each lock joins. */
const LOCK = 1;

type Tell = (news: VideoNews, picture?: string) => void;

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
    this.stop = this.world.clock.after(PULSE, () => {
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
    const wait = trouble === 'late' ? TO_JOIN_LATE : TO_JOIN;
    if (phone.online && trouble !== 'dead' && clock.now() >= this.start + wait) {
      this.joined = clock.now();
      this.tell({ what: 'joined' });
    }
  }

  private tellStatistics() {
    const now = this.world.clock.now();
    if (now >= this.told + TO_STATISTICS) {
      this.told = now;
      this.tell({ what: 'pulse' });
    }
  }

  private followPhone() {
    const { online } = this.world.phone;
    if (online !== this.isConnected) {
      this.isConnected = online;
      this.tell({ what: online ? 'connected' : 'reconnecting' });
    }
  }

  private followLock(joined: number) {
    const { now: trouble } = videoTrouble(this.world);
    const camera = trouble === 'gone' ? undefined : cameraIn(this.world, this.channel);
    if (this.isSeen && !camera) {
      this.isSeen = false;
      this.tell({ what: 'left', userId: LOCK });
    } else if (
      !this.isSeen &&
      camera &&
      trouble !== 'dark' &&
      this.isConnected &&
      this.world.clock.now() >= joined + TO_PICTURE
    ) {
      this.isSeen = true;
      this.tell({ what: 'picture', userId: LOCK }, camera);
    }
  }
}
