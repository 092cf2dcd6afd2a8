import { type VideoTrouble, videoTrouble } from '../../phone/VideoCall';
import { action } from '../Action';

/** The phone's own connection is for "Network" to cut; that another phone takes over, for "Visitor". */
const troubles: Readonly<Record<VideoTrouble, string>> = {
  none: 'Works',
  late: 'Is late',
  dark: 'Sends no picture',
  dead: 'Never comes about',
  gone: 'Is left by the lock',
};

export const troubleVideo = action({
  name: 'troubleVideo',
  title: 'Video link',
  group: 'At the door',
  fields: {
    trouble: { value: (world) => videoTrouble(world).now, choices: troubles },
  },
  run(world, { trouble }) {
    videoTrouble(world).now = trouble as VideoTrouble;
  },
});
