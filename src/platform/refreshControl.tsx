import { RefreshControl as PhoneRefreshControl } from 'react-native';
import type { RefreshControlProps } from './refreshControl.types';

/** For a list's `refreshControl`: pulling the list down fetches it anew. */
export function RefreshControl(props: RefreshControlProps) {
  // The list hands further props to the control that it draws.
  return <PhoneRefreshControl {...props} />;
}
