import type { Microphone, Sound } from './audio.types';
import { resolveUrl } from './resolveUrl';
import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Audio');
let lastId = 0;

export const microphone: Microphone = {
  requestPermission: () => phone.requestPermission(),
  start: (path) => phone.startRecording(path),
  stop: () => phone.stopRecording(),
};

/** Plays the sound in the browser too, but takes its duration and its end from the simulated phone. */
export function openSound(url: string): Sound {
  lastId += 1;
  const id = lastId;
  const speaker = typeof Audio === 'undefined' ? undefined : new Audio(resolveUrl(url));
  return {
    load: () => phone.load(id, url),
    play() {
      // Browsers block sounds before the first click; phones don't.
      speaker?.play()?.catch(() => undefined);
      return phone.play(id);
    },
    release() {
      speaker?.pause();
      phone.release(id);
    },
  };
}
