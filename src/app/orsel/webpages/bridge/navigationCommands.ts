import { webPages } from '@orsel/foundation/constants/webPages';

const { H5_MESSAGE_CMD: cmd } = webPages;

/**
 * Commands that open a screen, another app or a system dialog. `WebPageStore` ignores the second command of a
 * double tap.
 */
export const navigationCommands: ReadonlySet<number> = new Set([
  cmd.H5_TO_MINI_APP_OPEN_WEBVIEW,
  cmd.H5_TO_MINI_APP_OPEN_SMS,
  cmd.H5_TO_MINI_APP_OPEN_SYSTEM_SHARE,
  cmd.H5_TO_APP_REQUEST_PAYMENT,
  cmd.H5_TO_MINI_APP_OPEN_SCAN_QRCODE,
  cmd.H5_TO_MINI_APP_ADD_DEVICE,
  cmd.H5_TO_MINI_APP_TO_EDIT_USER_INFO,
  cmd.H5_TO_MINI_APP_TO_CUSTOM_THEME,
  cmd.H5_TO_MINI_APP_TO_VOICE_MESSAGE,
  cmd.H5_TO_MINI_APP_OPEN_USER_PRIVACY,
  cmd.H5_TO_MINI_APP_OPEN_USER_MANUAL,
  cmd.H5_TO_MINI_APP_REVOKE_ACCOUNT,
]);
