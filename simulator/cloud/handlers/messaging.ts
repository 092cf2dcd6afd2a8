/*
 * Answers the MQTT login call by passing the world and account to the login helper.
 */
import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { messagingLogin } from '../accounts/messagingLogins';
import { answers } from '../CallHandlers';

export const messaging = answers(orselAccountCalls, {
  GET_MQTT_LOGIN_INFO: ({ world, account }) => messagingLogin(world, account),
});
