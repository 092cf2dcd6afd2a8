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

/** Enough for a voice. */
const voice: RecordingOptions = {
  // By the ending an iPhone chooses how it records and plays.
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
    const recorder = new AudioModule.AudioRecorder(voice);
    // Only here does the package bring the settings into the form that each kind of phone takes.
    await recorder.prepareToRecordAsync(voice);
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
    // Otherwise an iPhone plays through the earpiece.
    await setAudioModeAsync({ allowsRecording: false, playsInSilentMode: true });
    if (!recorder.uri) {
      throw new Error('Nothing was recorded');
    }
    await files.move(recorder.uri, path);
  },
};

export function openSound(url: string): Sound {
  const player = createAudioPlayer(resolveUrl(url));
  let release = () => player.remove();
  const released = new Promise<void>((resolve) => {
    release = () => {
      player.remove();
      resolve();
    };
  });
  return {
    async load() {
      // An iPhone that is switched to silent would play nothing.
      await setAudioModeAsync({ playsInSilentMode: true });
      await Promise.race([waitForPlayer(player, ({ isLoaded }) => isLoaded), released]);
      return player.duration;
    },
    play() {
      const ended = waitForPlayer(player, ({ didJustFinish }) => didJustFinish);
      player.play();
      return Promise.race([ended, released]);
    },
    release: () => release(),
  };
}

type Status = AudioPlayer['currentStatus'];

/** Rejects when the player gives up. */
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
