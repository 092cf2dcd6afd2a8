import { audio } from '../Audio';
import { facility } from '../PhoneModule';

export const microphoneAndSpeaker = facility('Audio', (world) => ({
  startRecording: (path) => audio(world).startRecording(path),
  stopRecording: () => audio(world).stopRecording(),
  load: (id, url) => audio(world).load(id, url),
  play: (id) => audio(world).play(id),
  release: (id) => audio(world).release(id),
}));
