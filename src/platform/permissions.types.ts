/** "never_ask_again": Android refuses without showing a prompt. */
export type PermissionStatus = 'granted' | 'denied' | 'never_ask_again';
