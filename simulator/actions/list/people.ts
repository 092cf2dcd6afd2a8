import { sessions } from '../../cloud/accounts/Sessions';
import { action } from '../Action';

const phoneModel = 'Phone S9';

export const signInElsewhere = action({
  name: 'signInElsewhere',
  title: 'Sign in on another phone',
  group: 'People',
  run(world) {
    const { phone, clock } = world;
    const signedIn = sessions(world).all();
    for (const session of signedIn) sessions(world).end(session);
    if (signedIn.length === 0) return;
    // The running app hears of it at once, the person by a notification.
    phone.receiveMessage({ type: 71, data: '' });
    phone.receiveNotification('Quillmarsh', `Your account was signed in on ${phoneModel}.`, {
      type: 10,
      data: JSON.stringify({ timestamp: clock.now(), phoneModel }),
    });
  },
});
