import { RefreshControl as PhoneRefreshControl, Platform } from 'react-native';
import type { RefreshControlProps } from './refreshControl.types';

/** For a list's `refreshControl`: pulling the list down fetches it anew. */
export function RefreshControl({ offset = 0, ...props }: RefreshControlProps) {
  // An iPhone moves its list down for the indicator.
  const progressViewOffset = Platform.OS === 'android' ? offset : 0;
  // The list hands further props to the control that it draws.
  return <PhoneRefreshControl progressViewOffset={progressViewOffset} {...props} />;
}
