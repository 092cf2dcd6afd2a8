import { RefreshControl as PhoneRefreshControl, Platform } from 'react-native';
import type { RefreshControlProps } from './refreshControl.types';

/** Pull-to-refresh, for the `refreshControl` prop of a list. */
export function RefreshControl({ offset = 0, ...props }: RefreshControlProps) {
  // No offset on iOS, where the list itself moves down to make room for the indicator.
  const progressViewOffset = Platform.OS === 'android' ? offset : 0;
  // Passes on all props, because a list adds further ones to the element in its `refreshControl` prop.
  return <PhoneRefreshControl progressViewOffset={progressViewOffset} {...props} />;
}
