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

/** The phone says how long it takes. Who sits before the browser hears it too. */
export function openSound(url: string): Sound {
  lastId += 1;
  const id = lastId;
  const speaker = typeof Audio === 'undefined' ? undefined : new Audio(resolveUrl(url));
  return {
    load: () => phone.load(id, url),
    play() {
      // A browser may want a touch first; the phone doesn't.
      speaker?.play()?.catch(() => undefined);
      return phone.play(id);
    },
    release() {
      speaker?.pause();
      phone.release(id);
    },
  };
}
