import { HOUR } from '../../world/Clock';
import { action } from '../Action';

export const worldActions = [
  action({
    name: 'letTimePass',
    title: 'Skip hours',
    group: 'World',
    fields: { hours: { value: '24' } },
    run(world, { hours }) {
      world.clock.advance(Number(hours) * HOUR);
      const time = hours === '1' ? '1 hour has' : `${hours} hours have`;
      world.events.add({ kind: 'world', title: `${time} passed in the cloud` });
    },
  }),

  action({
    name: 'moveHomeNetwork',
    title: 'Wi-Fi channel',
    group: 'World',
    fields: {
      channel: {
        value: ({ wifi }) => String(wifi.home.channel),
        choices: { 1: '1', 6: '6', 11: '11' },
      },
    },
    run: ({ wifi }, { channel }) => wifi.changeHomeChannel(Number(channel)),
  }),

  action({
    name: 'reset',
    title: 'Reset the world',
    group: 'World',
    // The app's next request creates a new world with the same ID.
    run: (world) => world.end(),
  }),
];
