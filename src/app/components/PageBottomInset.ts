import { createContext } from 'react';

/**
 * Height of the safe area that the content of a `Page` extends into; 0 if a footer or the keyboard is there.
 * Lists add it as padding after the last row. Buttons stay above it.
 */
export const PageBottomInset = createContext(0);
