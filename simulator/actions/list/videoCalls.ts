import { type VideoTrouble, videoTrouble } from '../../phone/VideoCall';
import { action } from '../Action';

const troubleLabels: Readonly<Record<VideoTrouble, string>> = {
  none: 'Normal',
  late: 'Slow',
  dark: 'No picture',
  dead: 'Fails',
  gone: 'Lock disconnects',
};

export const troubleVideo = action({
  name: 'troubleVideo',
  title: 'Video',
  group: 'At the door',
  fields: {
    trouble: { value: (world) => videoTrouble(world).current, choices: troubleLabels },
  },
  run(world, { trouble }) {
    videoTrouble(world).current = trouble as VideoTrouble;
  },
});
