import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { ServiceError } from '../../ServiceError';
import { perWorld } from '../../world/perWorld';
import { handleCalls } from '../CallHandlers';

const MOST_A_DAY = 5;
/** How often, by phone number and day. */
const received = perWorld(() => new Map<string, number>());

export const feedback = handleCalls(d1Calls, {
  APP_FEEDBACK({ world, fields: { phoneNumber, content, logUrl } }) {
    const sender = `${phoneNumber} ${new Date(world.clock.now()).toDateString()}`;
    const count = received(world).get(sender) ?? 0;
    if (count >= MOST_A_DAY) {
      throw new ServiceError('ERROR_HTTP_FEEDBACK_MAX_COUNT');
    }
    received(world).set(sender, count + 1);
    const title = `The platform received feedback of ${phoneNumber || 'somebody'}`;
    world.events.add({ kind: 'world', title, text: content, url: logUrl });
  },
});
