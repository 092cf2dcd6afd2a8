import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { View } from 'react-native';

interface HeaderProps {
  /** Only for iOS. On Android the status bar has its own color. */
  color?: string;
  height?: number;
}

/** Reserves the space of the status bar, on screens without a navigation header. */
export function Header({ color = '#fff', height = getStatusBarHeight() }: HeaderProps) {
  return <View style={{ height, backgroundColor: isiOS() ? color : undefined }} />;
}
