import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { timestampToDate2 } from '@orsel/foundation/utils/DateTimeUtils';
import { Banner } from '@orsel/framework/detail/Banner';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { type LockState, Online } from './LockState';

/** How recent the lock's data is. This determines which banner appears. */
export interface LockFreshness {
  readonly isNetwork: boolean;
  readonly deviceStatus: LockState;
  /** When the lock last contacted the cloud, in milliseconds. */
  readonly lastUpdate: number | undefined;
  /** Shows `lastUpdate` even while the lock is online. */
  readonly showLockActiveTime: boolean;
  readonly isCloudUnreachable?: boolean;
}

interface LockBannersProps {
  store: LockFreshness;
  /** False while the screen is scrolled, because the floating message would cover the content. */
  isAtTop?: boolean;
}

/** Warns if the lock's data may be outdated. */
export const LockBanners = observer(function LockBanners(props: LockBannersProps) {
  const { store, isAtTop = true } = props;
  const { isNetwork, lastUpdate, deviceStatus, showLockActiveTime } = store;
  if (!isNetwork) {
    return <Banner icon="wifiOff" text={strings('lockDetailPage.deviceNetErrorStatusTitle')} />;
  }
  if (!lastUpdate) {
    return store.isCloudUnreachable ? (
      <Banner text={strings('common.getDataFailPopContent')} />
    ) : null;
  }
  const time = timestampToDate2(lastUpdate);
  if (deviceStatus.online === Online.OFFLINE) {
    return <Banner text={strings('lockDetailPage.deviceOfflineStatusTitle', { time })} />;
  }
  return showLockActiveTime && isAtTop ? (
    <View style={styles.floating}>
      <Text style={[textStyles.caption, styles.pill]}>
        {strings('lockDetailPage.deviceNetErrorStatusTimeTitle', { time })}
      </Text>
    </View>
  ) : null;
});

const styles = StyleSheet.create({
  // Floats above the content to prevent a layout shift.
  floating: {
    position: 'absolute',
    top: 8,
    left: 0,
    right: 0,
    zIndex: 1,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  pill: {
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 12,
    backgroundColor: COLOR.COLOR_E7E9F1,
  },
});
