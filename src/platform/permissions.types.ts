/** "never_ask_again": the phone refuses without showing a dialog. */
export type PermissionAnswer = 'granted' | 'denied' | 'never_ask_again';
