/*
 * Creates an account's login for the message broker on first request and returns the same one
 * afterwards, so that all callers in a world agree on its random credentials.
 */
import { randomBytes } from 'node:crypto';
import type { MqttInfo } from '@orsel/foundation/session/MqttInfo';
import { settings } from '@orsel/foundation/settings';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import type { Account } from './Account';

/** The message broker's client group for the app's users. */
export const messagingGroup = 'GID_app';

/**
 * The key is the account object, not its user ID, so an account that is removed and created again
 * gets a new login.
 */
export const messagingLogins = perWorld(() => new Map<Account, MqttInfo>());

export function getMessagingLogin(world: World, account: Account): MqttInfo {
  const existing = messagingLogins(world).get(account);
  if (existing) {
    return existing;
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
