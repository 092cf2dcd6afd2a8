import { messagingHost } from '../../cloud/accounts/messagingLogins';
import { messageBroker } from '../MessageBroker';
import { site } from '../Site';

export const messaging = site([`ws://${messagingHost}/mqtt`], {
  connect: (world, socket) => messageBroker(world).connect(socket),
});
