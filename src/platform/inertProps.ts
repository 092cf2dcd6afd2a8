import type { ViewProps } from 'react-native';

/** For a view that something covers: the screen reader is to pass by all that lies in it. */
export const useClosedOff = (isClosed: boolean): ViewProps => ({ 'aria-hidden': isClosed });
