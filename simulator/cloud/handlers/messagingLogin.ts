/*
 * Answers the MQTT login call with whatever `getMessagingLogin` gives for the world and account.
 */
import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { getMessagingLogin } from '../accounts/messagingLogins';
import { handleCalls } from '../CallHandlers';

export const messagingLogin = handleCalls(orselAccountCalls, {
  GET_MQTT_LOGIN_INFO: ({ world, account }) => getMessagingLogin(world, account),
});
