import { RefreshControl as PhoneRefreshControl, Platform } from 'react-native';
import type { RefreshControlProps } from './refreshControl.types';

/** Pull-to-refresh, for the `refreshControl` prop of a list. */
export function RefreshControl({ offset = 0, ...props }: RefreshControlProps) {
  // iOS moves the list down to make room for the indicator.
  const progressViewOffset = Platform.OS === 'android' ? offset : 0;
  // `props` also contains the props that the list adds to its `refreshControl`.
  return <PhoneRefreshControl progressViewOffset={progressViewOffset} {...props} />;
}
