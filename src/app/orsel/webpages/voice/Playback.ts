import type { StoreCore } from '@orsel/framework/StoreCore';
import { openSound } from '@platform/audio';
import type { Sound } from '@platform/audio.types';
import { canPagePlay } from './soundFiles';

/** The phone needs so long (ms) to turn from its microphone to its loudspeaker. */
const AUDIO_SWITCH_MS = 100;

/** Plays one sound at a time, and none once the screen has gone. */
export class Playback {
  private sound: Sound | undefined;
  private endsAt = 0;

  constructor(private readonly store: StoreCore) {
    store.untilUnmount(() => this.stop());
  }

  /** By what the page has said of the length. */
  get isPlaying(): boolean {
    return Date.now() < this.endsAt;
  }

  /** Gives the length in seconds. */
  async load(url: string): Promise<number> {
    if (!canPagePlay(url)) {
      throw new Error('This is no sound of the app');
    }
    await new Promise<void>((go) => this.store.runAfter(AUDIO_SWITCH_MS, go));
    this.sound?.release();
    const sound = openSound(url);
    this.sound = sound;
    return sound.load();
  }

  /** What is loaded counts as playing for so long (ms). */
  async play(duration: number): Promise<void> {
    this.endsAt = Date.now() + duration;
    await this.sound?.play();
  }

  /** Another sound may be played at once. */
  reset(): void {
    this.endsAt = 0;
  }

  stop(): void {
    this.reset();
    this.sound?.release();
    this.sound = undefined;
  }
}
