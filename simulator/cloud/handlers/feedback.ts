import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { ServiceError } from '../../ServiceError';
import { perWorld } from '../../world/perWorld';
import { handleCalls } from '../CallHandlers';

const MAX_PER_DAY = 5;
const messageCounts = perWorld(() => new Map<string, number>());

export const feedback = handleCalls(d1Calls, {
  APP_FEEDBACK({ world, fields: { phoneNumber, content, logUrl } }) {
    const senderAndDay = `${phoneNumber} ${new Date(world.clock.now()).toDateString()}`;
    const count = messageCounts(world).get(senderAndDay) ?? 0;
    if (count >= MAX_PER_DAY) {
      throw new ServiceError('ERROR_HTTP_FEEDBACK_MAX_COUNT');
    }
    messageCounts(world).set(senderAndDay, count + 1);
    const title = `The platform received feedback from ${phoneNumber || 'somebody'}`;
    world.events.add({ kind: 'world', title, text: content, url: logUrl });
  },
});
