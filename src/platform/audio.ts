import {
  AudioModule,
  type AudioPlayer,
  AudioQuality,
  type AudioRecorder,
  createAudioPlayer,
  IOSOutputFormat,
  type RecordingOptions,
  setAudioModeAsync,
} from 'expo-audio';
import type { Microphone, Sound } from './audio.types';
import { files } from './files';
import { resolveUrl } from './resolveUrl';

/** Low quality for small files, sufficient for speech. */
const voiceOptions: RecordingOptions = {
  // iOS chooses the file format by the extension.
  extension: '.aac',
  sampleRate: 22_050,
  numberOfChannels: 1,
  bitRate: 32_000,
  android: { outputFormat: 'aac_adts', audioEncoder: 'aac' },
  ios: { audioQuality: AudioQuality.LOW, outputFormat: IOSOutputFormat.MPEG4AAC },
  web: {},
};

let recording: { readonly recorder: AudioRecorder; readonly path: string } | undefined;

export const microphone: Microphone = {
  async requestPermission() {
    return (await AudioModule.requestRecordingPermissionsAsync()).granted;
  },
  async start(path) {
    await setAudioModeAsync({ allowsRecording: true, playsInSilentMode: true });
    const recorder = new AudioModule.AudioRecorder(voiceOptions);
    // The constructor requires the options too, but only this method converts them to the platform's format.
    await recorder.prepareToRecordAsync(voiceOptions);
    recorder.record();
    recording = { recorder, path };
  },
  async stop() {
    if (!recording) {
      return;
    }
    const { recorder, path } = recording;
    await recorder.stop();
    recording = undefined;
    // Otherwise iOS plays sounds through the earpiece.
    await setAudioModeAsync({ allowsRecording: false, playsInSilentMode: true });
    if (!recorder.uri) {
      throw new Error('The recording is empty');
    }
    await files.move(recorder.uri, path);
  },
};

export function openSound(url: string): Sound {
  const player = createAudioPlayer(resolveUrl(url));
  let resolveReleased: () => void = () => undefined;
  const released = new Promise<void>((resolve) => {
    resolveReleased = resolve;
  });
  return {
    async load() {
      // Otherwise an iPhone in silent mode plays nothing.
      await setAudioModeAsync({ playsInSilentMode: true });
      await Promise.race([waitForPlayer(player, ({ isLoaded }) => isLoaded), released]);
      return player.duration;
    },
    play() {
      const ended = waitForPlayer(player, ({ didJustFinish }) => didJustFinish);
      player.play();
      return Promise.race([ended, released]);
    },
    release() {
      player.remove();
      resolveReleased();
    },
  };
}

type Status = AudioPlayer['currentStatus'];

/** Resolves when `isReached` accepts the player's status. Rejects on a playback error. */
function waitForPlayer(player: AudioPlayer, isReached: (status: Status) => boolean): Promise<void> {
  return new Promise((resolve, reject) => {
    const handleStatus = (status: Status) => {
      if (status.error) {
        subscription.remove();
        reject(new Error(status.error));
      } else if (isReached(status)) {
        subscription.remove();
        resolve();
      }
    };
    const subscription = player.addListener('playbackStatusUpdate', handleStatus);
    handleStatus(player.currentStatus);
  });
}
