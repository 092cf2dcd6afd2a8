import { createContext } from 'react';

/**
 * Height of the safe area at the bottom of a `Page` with `fill`, or 0 if a footer or the keyboard covers it.
 * Lists add it as padding after the last row. Other layouts keep this space free.
 */
export const PageBottomInset = createContext(0);
