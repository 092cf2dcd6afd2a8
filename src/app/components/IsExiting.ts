import { createContext } from 'react';

/** True in a popup whose exit animation is running. */
export const IsExiting = createContext(false);
