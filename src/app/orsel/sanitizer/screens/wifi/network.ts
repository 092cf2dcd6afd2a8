/** Values of `authMode` for networks without and with a password. */
export const OPEN_NETWORK = 0;
export const SECURED_NETWORK = 1;

export const isOpenNetwork = ({ authMode }: { readonly authMode: number }) =>
  authMode === OPEN_NETWORK;
