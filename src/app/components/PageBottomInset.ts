import { createContext } from 'react';

/**
 * Height of the safe area at the bottom of a `Page`. Scrollable content may extend into it; buttons must stay
 * above.
 */
export const PageBottomInset = createContext(0);
