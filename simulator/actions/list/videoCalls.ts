import { type VideoTrouble, videoTrouble } from '../../phone/VideoCall';
import { action } from '../Action';

const troubleLabels: Readonly<Record<VideoTrouble, string>> = {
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
    trouble: { value: (world) => videoTrouble(world).current, choices: troubleLabels },
  },
  run(world, { trouble }) {
    videoTrouble(world).current = trouble as VideoTrouble;
  },
});
