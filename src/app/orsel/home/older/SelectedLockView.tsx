/*
 * Draws the lock in `store.selectedLock`. A usable lock gets its badge, actions and last record,
 * and any other lock gets the reason and a button to manage it. In both cases the page header
 * holds the warnings about old data. The components here only read the store, and a refresh of the
 * page runs `getLockInfos`.
 */
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { locks } from '@orsel/foundation/constants/locks';
import { timestampToDate2 } from '@orsel/foundation/utils/DateTimeUtils';
import { Banner } from '@orsel/framework/detail/Banner';
import { LockBanners } from '@orsel/lockdetail/LockBanners';
import { Online } from '@orsel/lockdetail/LockState';
import type { HomeDetail } from '@orsel/lockfamilies/tolvin/olderLockDetail';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { Battery } from './Battery';
import { cardFromLock } from './cardFromLock';
import type { HomePageStore } from './HomePageStore';
import { LastRecord } from './LastRecord';
import { LockActions } from './LockActions';
import { lockUnavailableReason } from './lockTexts';
import { StatusBadge } from './StatusBadge';

const { LOCK_INFO_SHOW_TYPE_NORMAL, LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH } = locks;

export const SelectedLockView = observer(function SelectedLockView({
  store,
}: {
  store: HomePageStore;
}) {
  const { detail, hasNewVersion } = store.selectedLock;
  // `detail` is undefined until a lock has been selected. The code below relies on this check.
  if (!detail) {
    return null;
  }
  // Shared by the badge and the button for an unusable lock. The card is built at the press, from
  // the detail of the last render.
  const manage = () => store.pageView.navigate('lockInfo', { lockInfo: cardFromLock(detail) });
  // The page is transparent and its texts are white, so it needs a darker background behind it to
  // be readable.
  return (
    <Page
      inTab
      backgroundColor="transparent"
      header={<StaleDataWarning store={store} lock={detail} />}
      onRefresh={store.getLockInfos}
    >
      {detail.showType === LOCK_INFO_SHOW_TYPE_NORMAL ? (
        <>
          <StatusBadge lock={detail} hasNewVersion={hasNewVersion} onPress={manage} />
          {!detail.D1Lock && <BatteryAndNetwork lock={detail} />}
          <LockActions lock={detail} page={store.pageView} />
          <LastRecord store={store} lock={detail} />
        </>
      ) : (
        <View style={styles.unavailable}>
          <Text style={[textStyles.body, styles.white]}>{lockUnavailableReason(detail)}</Text>
          <Button kind="quiet" title="点击管理门锁" onPress={manage} />
        </View>
      )}
    </Page>
  );
});

interface StaleDataWarningProps {
  store: HomePageStore;
  lock: HomeDetail;
}

/**
 * Needs an observer of its own: `showLockActiveTime` is read only here, so when it flips, this
 * header redraws without the rest of the view.
 */
const StaleDataWarning = observer(function StaleDataWarning({
  store,
  lock,
}: StaleDataWarningProps) {
  const { showType, online, activeTime, lastUpdateTime } = lock;
  const { isNetwork, selectedLock } = store;
  // With a network, such a lock gets a banner only if it is offline and has a `lastUpdateTime`. If
  // it is online, nothing shows. Without a network, it goes on to `LockBanners` like the other
  // locks.
  if (isNetwork && showType === LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH) {
    // There is no `activeTime` for a lock that this phone can't use.
    return !online && lastUpdateTime ? (
      <Banner text={`门锁状态最后更新于 ${timestampToDate2(lastUpdateTime)}`} />
    ) : null;
  }
  // Arranges the flat fields of the lock in the nested form that `LockBanners` takes. A missing
  // `online` counts as offline.
  const bannerState = {
    isNetwork,
    deviceStatus: { online: online ? Online.ONLINE : Online.OFFLINE },
    lastUpdate: activeTime,
    showLockActiveTime: selectedLock.showLockActiveTime,
  };
  return <LockBanners store={bannerState} />;
});

/**
 * A missing `powerUnknow` counts as unknown, so undefined gives '未知', while false with a `power`
 * of 80 gives '80%'. D1 locks never get this line.
 */
function BatteryAndNetwork({ lock: { power, powerUnknow, online } }: { lock: HomeDetail }) {
  return (
    <View style={styles.batteryAndNetwork}>
      <Battery power={power} color={COLOR.COLOR_WHITE} />
      <Text style={[textStyles.detail, styles.white]}>
        {(powerUnknow ?? true) ? '未知' : `${power}%`}
      </Text>
      <Icon name={online ? 'wifi' : 'wifiOff'} size={20} color={COLOR.COLOR_WHITE} />
      <Text style={[textStyles.detail, styles.white]}>{online ? '在线' : '离线'}</Text>
    </View>
  );
}

/**
 * `flexGrow` gives `unavailable` the free height, without which `justifyContent` would have no
 * room to centre the text and the button.
 */
const styles = StyleSheet.create({
  white: { color: COLOR.COLOR_WHITE },
  unavailable: { flexGrow: 1, justifyContent: 'center', gap: 32, padding: 16 },
  batteryAndNetwork: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
});
