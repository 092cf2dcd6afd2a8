import { sendNetRequest } from '../net/sendNetRequest';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { createSpeechWav, getWavDuration } from './speechWav';

interface Sound {
  readonly seconds: number;
  stop(): void;
}

export class Audio {
  private recording: { readonly path: string; readonly since: number } | undefined;
  private readonly sounds = new Map<number, Sound>();

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => {
      this.recording = undefined;
      for (const id of [...this.sounds.keys()]) {
        this.release(id);
      }
    });
  }

  get isRecording(): boolean {
    return this.recording !== undefined;
  }

  startRecording(path: string) {
    if (this.recording) {
      throw new Error('The microphone is in use');
    }
    this.recording = { path, since: this.world.clock.now() };
    this.logEvent('Recording started');
  }

  stopRecording() {
    const { recording, world } = this;
    if (recording) {
      this.recording = undefined;
      world.phone.files.write(recording.path, createSpeechWav(world.clock.now() - recording.since));
      this.logEvent('Recording stopped');
    }
  }

  async load(id: number, url: string): Promise<number> {
    const seconds = getWavDuration(await this.read(url));
    this.sounds.set(id, { seconds, stop: () => undefined });
    return seconds;
  }

  play(id: number): Promise<void> {
    const { seconds } = this.requireSound(id);
    this.logEvent(`Playing ${seconds.toFixed(1)} s of audio`);
    return new Promise((resolve) => {
      const cancel = this.world.clock.schedule(seconds * 1000, resolve);
      const stop = () => {
        cancel();
        resolve();
      };
      this.sounds.set(id, { seconds, stop });
    });
  }

  release(id: number) {
    this.sounds.get(id)?.stop();
    this.sounds.delete(id);
  }

  private requireSound(id: number): Sound {
    const sound = this.sounds.get(id);
    if (!sound) {
      throw new Error('The sound is not loaded');
    }
    return sound;
  }

  private async read(url: string): Promise<Uint8Array> {
    const { world } = this;
    if (!/^https?:/.test(url)) {
      return world.phone.files.read(url);
    }
    const request = { world, method: 'GET', url: new URL(url), headers: {} };
    const { body = '' } = await sendNetRequest({ ...request, body: Buffer.alloc(0) });
    return Buffer.from(body);
  }

  private logEvent(title: string) {
    this.world.events.add({ kind: 'world', title });
  }
}

export const audio = perWorld((world) => new Audio(world));
