import { randomUUID } from 'node:crypto';
import { perWorld } from '@simulator/world/perWorld';
import { Emitter, expoModule, facility } from '../NativeModuleMock';

interface Options {
  extension: string;
  outputFormat?: string;
  audioEncoder?: string;
}

/** As what the phone has recorded, in the system's own names, and the ending of the file. */
export const recordings = perWorld((): string[] => []);

/** expo-audio: android/…/AudioRecorder.kt and ios/AudioRecorder.swift. */
export const audio = expoModule('ExpoAudio', (phone) => {
  const { world, os } = phone;
  const device = facility(phone, 'Audio');
  let mayRecord = false;
  let last = 0;

  /** What is not said at the top of the options is not known: Android then records as for a telephone. */
  const formatOf = ({ outputFormat, audioEncoder }: Options) =>
    os === 'ios'
      ? (outputFormat ?? 'lpcm')
      : `${audioEncoder ?? 'amr_nb'} in ${outputFormat ?? '3gp'}`;

  class AudioRecorder extends Emitter {
    uri: string | null = null;
    private isPrepared = false;

    constructor(private options: Options) {
      super();
    }

    async prepareToRecordAsync(options = this.options) {
      this.options = options;
      this.uri = `file:///app/caches/Audio/recording-${randomUUID()}${options.extension}`;
      this.isPrepared = true;
    }

    record() {
      if (os === 'ios' && !mayRecord) {
        throw new Error('Recording not allowed on iOS. Enable with Audio.setAudioModeAsync');
      }
      if (this.isPrepared) {
        recordings(world).push(`${formatOf(this.options)}, ${this.options.extension}`);
        device.startRecording(this.uri ?? '');
      }
    }

    stop() {
      this.isPrepared = false;
      return device.stopRecording();
    }
  }

  class AudioPlayer extends Emitter {
    currentStatus: object = { isLoaded: false };
    duration = 0;
    private readonly id: number;

    constructor({ uri }: { uri: string }) {
      super();
      last += 1;
      this.id = last;
      device.load(this.id, uri).then(
        (duration) => {
          this.duration = duration;
          this.tell({ isLoaded: true });
        },
        (failure) => this.tell({ isLoaded: false, error: String(failure) }),
      );
    }

    play() {
      device.play(this.id).then(() => this.tell({ isLoaded: true, didJustFinish: true }));
    }

    remove() {
      device.release(this.id);
    }

    replace() {}
    setPlaybackRate() {}

    private tell(status: object) {
      this.currentStatus = status;
      this.emit('playbackStatusUpdate', status);
    }
  }

  const android = 'android.permission.RECORD_AUDIO';
  return {
    AudioRecorder,
    AudioPlayer,
    AudioPlaylist: Emitter,
    AudioStream: Emitter,
    async requestRecordingPermissionsAsync() {
      const answers = await facility(phone, 'Permissions').requestMultiple([android]);
      const isRefused = world.phone.refusedPermissions.has('microphone');
      return { granted: os === 'ios' ? !isRefused : answers[android] === 'granted' };
    },
    async setAudioModeAsync({ allowsRecording = mayRecord }) {
      mayRecord = allowsRecording;
    },
  };
});
