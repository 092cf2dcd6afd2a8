import { sendNetRequest } from '../net/sendNetRequest';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { createSpeechWav, getWavDuration } from './speechWav';

interface Sound {
  readonly length: number;
  stop(): void;
}

/** The phone's microphone and its loudspeaker. */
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
    this.say('The phone listens');
  }

  stopRecording() {
    const { recording, world } = this;
    if (recording) {
      this.recording = undefined;
      world.phone.files.write(recording.path, createSpeechWav(world.clock.now() - recording.since));
      this.say('The phone no longer listens');
    }
  }

  async load(id: number, url: string): Promise<number> {
    const length = getWavDuration(await this.read(url));
    this.sounds.set(id, { length, stop: () => undefined });
    return length;
  }

  play(id: number): Promise<void> {
    const { length } = this.soundOf(id);
    this.say(`The phone plays ${length.toFixed(1)} s of sound`);
    return new Promise((resolve) => {
      const callOff = this.world.clock.schedule(length * 1000, resolve);
      const stop = () => {
        callOff();
        resolve();
      };
      this.sounds.set(id, { length, stop });
    });
  }

  release(id: number) {
    this.sounds.get(id)?.stop();
    this.sounds.delete(id);
  }

  private soundOf(id: number): Sound {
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

  private say(title: string) {
    this.world.events.add({ kind: 'world', title });
  }
}

export const audio = perWorld((world) => new Audio(world));
