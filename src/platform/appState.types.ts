/** "inactive" is iOS's state between the two, and that of the app switcher. */
export type AppStateStatus = 'active' | 'background' | 'inactive';
