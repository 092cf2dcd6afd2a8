import { createContext } from 'react';

/** Tells what has come into view that it is to go again, while there is still time to be seen going. */
export const IsExiting = createContext(false);
