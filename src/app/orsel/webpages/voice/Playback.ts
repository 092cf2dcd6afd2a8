import type { StoreCore } from '@orsel/framework/StoreCore';
import { openSound } from '@platform/audio';
import type { Sound } from '@platform/audio.types';
import { canPagePlay } from './soundFiles';

/** Phones need this time to switch from the microphone to the loudspeaker. */
const AUDIO_SWITCH_MS = 100;

/** Plays one sound at a time, and stops when the screen closes. */
export class Playback {
  private sound: Sound | undefined;
  private endsAt = 0;

  constructor(private readonly store: StoreCore) {
    store.addCleanup(() => this.stop());
  }

  get isPlaying(): boolean {
    return Date.now() < this.endsAt;
  }

  /** Resolves to the duration in seconds. */
  async load(url: string): Promise<number> {
    if (!canPagePlay(url)) {
      throw new Error("The file isn't a sound file of the app");
    }
    await new Promise<void>((resolve) => this.store.runAfter(AUDIO_SWITCH_MS, resolve));
    this.sound?.release();
    const sound = openSound(url);
    this.sound = sound;
    return sound.load();
  }

  /** Plays the loaded sound. `isPlaying` is then true for `durationMs`. */
  async play(durationMs: number): Promise<void> {
    this.endsAt = Date.now() + durationMs;
    await this.sound?.play();
  }

  /** Lets the next sound play without waiting for the end of the current one. */
  markAsEnded(): void {
    this.endsAt = 0;
  }

  stop(): void {
    this.markAsEnded();
    this.sound?.release();
    this.sound = undefined;
  }
}
