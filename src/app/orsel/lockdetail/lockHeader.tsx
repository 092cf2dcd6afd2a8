import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { StyleSheet, View } from 'react-native';

/** What the screen of a lock is opened with. The screen itself adds the last two. */
export interface LockScreenParams {
  lockInfo: CardDeviceInfoModel;
  /** What the lock is called now. */
  name?: string;
  findLockInfo?: () => void;
}

/** The lock's name; with `hasInfo` also the way to all that is known of the lock. */
export function lockHeader(params: LockScreenParams, hasInfo: boolean): StackNavigationOptions {
  const { lockInfo, name, findLockInfo } = params;
  const openLockInfo = () => (
    <Touchable label={routeTable.lockInfo.title} onPress={() => findLockInfo?.()}>
      <Icon name="dotsHorizontal" />
      {lockInfo.newVersion !== '' && <View style={styles.news} />}
    </Touchable>
  );
  return {
    title: name || lockInfo.name || strings('sanitizerDeviceDetailPage.defaultHeaderTitle'),
    headerBackground: () => <View style={styles.ground} />,
    headerRight: hasInfo ? openLockInfo : undefined,
  };
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: COLOR.detailBackgroud },
  news: {
    position: 'absolute',
    top: 10,
    right: 8,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: COLOR.COLOR_F93030,
  },
});
