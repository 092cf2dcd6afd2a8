import { randomBytes } from 'node:crypto';
import type { MqttInfo } from '@orsel/foundation/session/MqttInfo';
import { settings } from '@orsel/foundation/settings';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import type { Account } from './Account';

/** To whom all clients of the broker belong. */
export const messagingGroup = 'GID_app';

/** What lets users into the message broker. */
export const messagingLogins = perWorld(() => new Map<Account, MqttInfo>());

export function getMessagingLogin(world: World, account: Account): MqttInfo {
  const known = messagingLogins(world).get(account);
  if (known) {
    return known;
  }
  const login = {
    deviceAccessKeyId: randomBytes(8).toString('hex'),
    deviceAccessKeySecret: randomBytes(16).toString('hex'),
    deviceId: `app-${account.userId}`,
    mqttInstanceId: 'quillmarsh',
    mqttGroup: messagingGroup,
    mqttRootTopic: 'sanitizer',
    mqttEndPoint: settings.messageBrokerHost,
    mqttPort: 80,
  };
  messagingLogins(world).set(account, login);
  return login;
}
