import type { ViewProps } from 'react-native';

/** For a view that something covers: the screen reader is to pass by all that lies in it. */
export const useInertProps = (isInert: boolean): ViewProps => ({ 'aria-hidden': isInert });
