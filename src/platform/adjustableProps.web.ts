import type { ViewProps } from 'react-native';

/** Not needed in a browser, where the controls inside the view are reachable. */
export const adjustableProps = (_props: object): ViewProps => ({});
