import { webPages } from '@orsel/foundation/constants/webPages';

const { H5_MESSAGE_CMD: cmd } = webPages;

/**
 * Answers to these commands include the `requestId` of the message. Pages match all other answers by `cmd`.
 */
export const commandsWithRequestId: ReadonlySet<number> = new Set([
  cmd.H5_TO_MINI_APP_SIGN,
  cmd.H5_TO_MINI_APP_TO_GET_BJ6_AUTH_KEY_INFO,
  cmd.H5_TO_MINI_APP_GET_COMMON_DEVICE_PROFILE,
  cmd.H5_TO_MINI_APP_VERIFY_SERVER_SIGN,
  cmd.H5_TO_MINI_APP_GET_PWD_FREE_ENABLE,
  cmd.H5_TO_MINI_APP_GET_PWD,
  cmd.H5_TO_MINI_APP_GET_CACHE_PWD_ENABLE,
  cmd.H5_TO_MINI_APP_INIT_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_START_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_STOP_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_PLAY_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_UPLOAD_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_PLAY_UPLOADED_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_STOP_PLAY_RECORD_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_GET_LOCATION,
]);
