/** "never_ask_again": the phone refuses without showing a dialog. */
export type PermissionStatus = 'granted' | 'denied' | 'never_ask_again';
