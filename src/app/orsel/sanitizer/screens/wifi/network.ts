/** What the sanitizer calls a network that wants no password, and how the app calls all others. */
export const OPEN_NETWORK = 0;
export const SECURED_NETWORK = 1;

export const isOpenNetwork = ({ authMode }: { readonly authMode: number }) =>
  authMode === OPEN_NETWORK;
