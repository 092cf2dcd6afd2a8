/** "inactive" exists only on iOS: during transitions and in the app switcher. */
export type AppStateStatus = 'active' | 'background' | 'inactive';
