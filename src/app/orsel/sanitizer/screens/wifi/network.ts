/** Values of `authMode`. Networks with a password can also have other values. */
export const OPEN_NETWORK = 0;
export const SECURED_NETWORK = 1;

export const isOpenNetwork = ({ authMode }: { readonly authMode: number }) =>
  authMode === OPEN_NETWORK;
