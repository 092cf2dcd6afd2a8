import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { View } from 'react-native';

interface HeaderProps {
  /** Android's status bar brings its own. */
  color?: string;
  height?: number;
}

/** Keeps the top of a screen without a navigation header clear of the status bar. */
export function Header({ color = '#fff', height = getStatusBarHeight() }: HeaderProps) {
  return <View style={{ height, backgroundColor: isiOS() ? color : undefined }} />;
}
