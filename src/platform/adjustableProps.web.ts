import type { ViewProps } from 'react-native';

/** Empty, because in a browser, screen readers use the controls inside the view. */
export const adjustableProps = (_props: object): ViewProps => ({});
