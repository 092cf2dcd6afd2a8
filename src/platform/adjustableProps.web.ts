import type { ViewProps } from 'react-native';

/** In a browser one goes through what lies in the view. */
export const adjustableProps = (_wish: object): ViewProps => ({});
