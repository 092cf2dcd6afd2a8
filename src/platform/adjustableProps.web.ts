import type { ViewProps } from 'react-native';

/**
 * On phones, these properties make the view a single control for screen readers. In a browser, screen readers
 * use the controls inside the view, so there are none.
 */
export const adjustableProps = (_props: object): ViewProps => ({});
