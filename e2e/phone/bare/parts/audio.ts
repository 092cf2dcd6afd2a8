import { randomUUID } from 'node:crypto';
import { perWorld } from '@simulator/world/perWorld';
import { Emitter, expoModule, facility } from '../NativeModuleMock';

interface Options {
  extension: string;
  outputFormat?: string;
  audioEncoder?: string;
}

/** Format and file extension of each recording, such as "aac in aac_adts, .aac". */
export const recordings = perWorld((): string[] => []);

/** Mocks expo-audio (android/…/AudioRecorder.kt, ios/AudioRecorder.swift). */
export const audio = expoModule('ExpoAudio', (phone) => {
  const { world, os } = phone;
  const device = facility(phone, 'Audio');
  let isRecordingAllowed = false;
  let lastPlayerId = 0;

  /**
   * Returns the format in which the native side records. It only reads top-level options, not those in
   * `android` and `ios`.
   */
  const describeFormat = ({ outputFormat, audioEncoder }: Options) =>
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
      if (os === 'ios' && !isRecordingAllowed) {
        throw new Error('Recording not allowed on iOS. Enable with Audio.setAudioModeAsync');
      }
      if (this.isPrepared) {
        recordings(world).push(`${describeFormat(this.options)}, ${this.options.extension}`);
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
      lastPlayerId += 1;
      this.id = lastPlayerId;
      device.load(this.id, uri).then(
        (duration) => {
          this.duration = duration;
          this.updateStatus({ isLoaded: true });
        },
        (error) => this.updateStatus({ isLoaded: false, error: String(error) }),
      );
    }

    play() {
      device.play(this.id).then(() => this.updateStatus({ isLoaded: true, didJustFinish: true }));
    }

    remove() {
      device.release(this.id);
    }

    replace() {}
    setPlaybackRate() {}

    private updateStatus(status: object) {
      this.currentStatus = status;
      this.emit('playbackStatusUpdate', status);
    }
  }

  const androidPermission = 'android.permission.RECORD_AUDIO';
  return {
    AudioRecorder,
    AudioPlayer,
    // The app doesn't use these classes.
    AudioPlaylist: Emitter,
    AudioStream: Emitter,
    async requestRecordingPermissionsAsync() {
      // The answer to this request is only used on Android.
      const answers = await facility(phone, 'Permissions').requestMultiple([androidPermission]);
      const isRefusedOnIos = world.phone.refusedPermissions.has('microphone');
      return { granted: os === 'ios' ? !isRefusedOnIos : answers[androidPermission] === 'granted' };
    },
    async setAudioModeAsync({ allowsRecording = isRecordingAllowed }) {
      isRecordingAllowed = allowsRecording;
    },
  };
});
