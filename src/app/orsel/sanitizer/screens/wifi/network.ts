/** What the sanitizer calls a network that wants no password, and how the app calls all others. */
export const OPEN = 0;
export const SECURED = 1;

export const isOpen = ({ authMode }: { readonly authMode: number }) => authMode === OPEN;
