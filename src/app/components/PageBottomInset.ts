import { createContext } from 'react';

/**
 * How much of the place that a `Page` gives lies under the phone's lower edge. What scrolls is seen there,
 * and ends above it; so does whatever is to be pressed.
 */
export const PageBottomInset = createContext(0);
