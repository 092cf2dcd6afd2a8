import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { StyleSheet, View } from 'react-native';
import { DetailsButton } from '../header/DetailsButton';

interface DetailHeaderProps {
  /** What the device is called. */
  name: string | undefined;
  /** The way to all that is known of the device. */
  info?: { title: string; open: () => void; hasUpdate: boolean };
}

/** The header of a device's screen. */
export function detailHeader({ name, info }: DetailHeaderProps): StackNavigationOptions {
  return {
    title: name || strings('sanitizerDeviceDetailPage.defaultHeaderTitle'),
    headerBackground: () => <View style={styles.ground} />,
    headerRight: info
      ? () => <DetailsButton label={info.title} hasUpdate={info.hasUpdate} onPress={info.open} />
      : undefined,
  };
}

const styles = StyleSheet.create({ ground: { flex: 1, backgroundColor: COLOR.detailBackgroud } });
