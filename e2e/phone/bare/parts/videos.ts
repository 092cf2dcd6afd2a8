import { perWorld } from '@simulator/world/perWorld';
import { Emitter, expoModule } from '../NativeModuleMock';

const VIDEO_LENGTH_MS = 1000;

/** URIs of the videos that have played to the end. */
export const playedVideos = perWorld((): string[] => []);

/** Mocks expo-video (VideoPlayer.kt, VideoPlayer.swift). */
export const videos = expoModule('ExpoVideo', ({ world, withCrashHandling }) => ({
  VideoPlayer: class extends Emitter {
    constructor(private readonly source: { uri: string }) {
      super();
    }

    play() {
      const { uri } = this.source;
      const end = () => {
        if (world.phone.files.isFile(decodeURIComponent(uri))) {
          playedVideos(world).push(uri);
          this.emit('playToEnd');
        } else {
          this.emit('statusChange', { status: 'error' });
        }
      };
      world.clock.schedule(VIDEO_LENGTH_MS, withCrashHandling(end));
    }

    replace() {}
    async replaceAsync() {}
  },
}));
