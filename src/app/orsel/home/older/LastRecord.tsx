/*
 * Draws a bar with one record of the lock and a link to all of its records. Two functions turn
 * their source, the lock's last unlock or the store's alarm, into the same `Row`, or return
 * undefined if there is nothing to show. The component draws whichever row it gets, or a text
 * saying that there are no records. As an observer, it's also redrawn when observable values that
 * it reads from `selectedLock` change.
 */
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Config } from '@orsel/foundation/session/Config';
import { getHourTime, timesub } from '@orsel/foundation/utils/DateTimeUtils';
import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import { RecordIcon } from '@orsel/framework/records/RecordIcon';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { HomeDetail } from '@orsel/lockfamilies/tolvin/olderLockDetail';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { cardFromLock } from './cardFromLock';
import type { HomePageStore } from './HomePageStore';
import { lastOpenerName } from './lockTexts';

interface LastRecordProps {
  store: HomePageStore;
  lock: HomeDetail;
}

/**
 * What the bar needs to draw, whatever the source. Only alarms set `color`, which then applies to
 * the name, the subtitle and the link.
 */
interface Row {
  readonly picture: ReactNode;
  readonly name: string;
  readonly subtitle: string;
  readonly color?: string;
}

/** Shows the last unlock, or the latest alarm of a D1 lock that was never unlocked. */
export const LastRecord = observer(function LastRecord({ store, lock }: LastRecordProps) {
  const { showWarningRecordMask: hasUnread } = store.selectedLock;
  // `alarmRow` is called only if there is no unlock to show, so an alarm doesn't replace an
  // unlock, even if the alarm is newer.
  const row = lastUnlockRow(lock) ?? alarmRow(store);
  if (!row) {
    return (
      <View style={[styles.bar, styles.empty]}>
        <Text style={textStyles.detail}>无开锁记录</Text>
      </View>
    );
  }
  const openRecords = () => {
    const { pageView: page } = store;
    const lockInfo = cardFromLock(lock);
    // The two kinds of lock have separate record screens with different parameters: the D1 screen
    // is told whether there are unread alarms, the other one gets the serial number.
    if (lock.D1Lock) {
      page.navigate('d1UnlockRecord', { lockInfo, hasUnread });
    } else {
      page.navigate('unlockRecordPage', { lockSn: lock.lockSn, lockInfo });
    }
  };
  // False if the row has no colour. React Native skips such entries in a style array, so the texts
  // keep their usual colours.
  const tint = row.color !== undefined && { color: row.color };
  return (
    <View style={styles.bar}>
      {row.picture}
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[textStyles.body, tint]}>
          {row.name}
        </Text>
        <Text style={[textStyles.caption, tint]}>{row.subtitle}</Text>
      </View>
      <Touchable onPress={openRecords}>
        <Text style={[textStyles.detail, tint]}>{'查看更多 >'}</Text>
        {hasUnread && <View style={styles.unreadDot} />}
      </Touchable>
    </View>
  );
});

function lastUnlockRow(lock: HomeDetail): Row | undefined {
  const { D1Lock, lastUnlockRecord: last } = lock;
  // Covers a missing record as well as a timestamp that is null or 0. The caller then tries the
  // alarm.
  if (!last?.timestamp) {
    return undefined;
  }
  const { type, operationType, userId, currentUser, userAvatar } = last;
  const name = lastOpenerName(lock);
  const time = timesub(last.timestamp);
  if (D1Lock) {
    // A missing type counts as 0 for D1 locks, but as -1 for the others below. `??` replaces only
    // null and undefined, so a real type of 0 is passed on unchanged in both cases.
    const { title, icon } = d1Locks().getDisplayUnlockType(type ?? 0);
    const picture = <RecordIcon name={icon} color={COLOR.COLOR_2550F7} />;
    return { picture, name, subtitle: `${time} ${title}` };
  }
  const method = tolvinLocks().getDisplayUnlockType(
    type ?? -1,
    operationType ?? 0,
    userId ?? undefined,
    cardFromLock(lock),
  );
  // `currentUser` is true if the signed-in user has opened the door.
  const avatar = (currentUser ? Config.getInstance().getAvatar() : userAvatar) ?? '';
  // The name and the time are made the same way for both kinds of lock. Only the picture differs,
  // an avatar here and an icon for D1 locks, along with the source of the text after the time.
  return {
    picture: <Avatar avatar={avatar} avatarStyle={styles.avatar} />,
    name,
    subtitle: `${time} ${method}`,
  };
}

function alarmRow({ selectedLock: { warningRecord: alarm } }: HomePageStore): Row | undefined {
  if (!alarm) {
    return undefined;
  }
  const { title, icon } = d1Locks().getDisplayWarningType(alarm);
  const color = COLOR.COLOR_DA1111;
  // With a `triggerTime` of 90, `getHourTime` is given 90 * 1000 = 90000. If the alarm type has no
  // icon, `icon &&` leaves the picture out and the texts take its place.
  return {
    picture: icon && <RecordIcon name={icon} color={color} />,
    name: title,
    // Alarms have their time in seconds, unlock records in milliseconds.
    subtitle: getHourTime(alarm.triggerTime * 1000),
    color,
  };
}

/**
 * `marginTop: 'auto'` moves the bar to the bottom of a column with free height. The unread dot is
 * positioned absolutely, so it can appear and disappear without shifting the link.
 */
const styles = StyleSheet.create({
  bar: {
    ...wideCardStyle,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 90,
    marginTop: 'auto',
    padding: 16,
  },
  empty: { justifyContent: 'center' },
  texts: { flex: 1 },
  avatar: { width: 40, height: 40, borderRadius: 20 },
  unreadDot: {
    position: 'absolute',
    top: 4,
    right: -4,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: COLOR.COLOR_F93030,
  },
});
