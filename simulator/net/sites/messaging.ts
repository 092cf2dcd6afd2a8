/*
 * Hands each WebSocket opened at the MQTT address to the message broker of its world.
 */
import { settings } from '@orsel/foundation/settings';
import { messageBroker } from '../MessageBroker';
import { site } from '../Site';

export const messaging = site([`ws://${settings.messageBrokerHost}/mqtt`], {
  connect: (world, socket) => messageBroker(world).connect(socket),
});
