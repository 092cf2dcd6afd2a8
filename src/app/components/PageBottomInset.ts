import { createContext } from 'react';

/**
 * Height that the content of a `Page` with `fill` must keep free at the bottom. Lists add it as padding after
 * the last row.
 */
export const PageBottomInset = createContext(0);
