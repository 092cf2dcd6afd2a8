import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { StyleSheet, View } from 'react-native';
import { DetailsButton } from '../header/DetailsButton';

interface DetailHeaderProps {
  name: string | undefined;
  /** The button that opens the information about the device. */
  info?: { title: string; open: () => void; hasUpdate: boolean };
}

/** Header options of a device screen. */
export function detailHeader({ name, info }: DetailHeaderProps): StackNavigationOptions {
  return {
    title: name || strings('sanitizerDeviceDetailPage.defaultHeaderTitle'),
    headerBackground: () => <View style={styles.background} />,
    headerRight: info
      ? () => <DetailsButton label={info.title} hasUpdate={info.hasUpdate} onPress={info.open} />
      : undefined,
  };
}

const styles = StyleSheet.create({
  background: { flex: 1, backgroundColor: COLOR.detailBackgroud },
});
