import type { ViewProps } from 'react-native';

/** Hides a covered view and its children from the screen reader. */
export const useInertProps = (isInert: boolean): ViewProps => ({ 'aria-hidden': isInert });
