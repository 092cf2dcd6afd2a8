import { createContext } from 'react';

/** True while the exit animation runs. */
export const IsExiting = createContext(false);
