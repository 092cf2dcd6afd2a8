import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Config } from '@orsel/foundation/session/Config';
import type { TolvinRecord } from '@orsel/generallock/lockCloud';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Avatar } from '../widgets/Avatar';
import { UnlockRow } from './UnlockRow';

interface TolvinRecordRowProps {
  record: TolvinRecord;
  card: CardDeviceInfoModel;
  /** True on the screen with all records, which groups them by day and is always in Chinese. */
  isInFullList?: boolean;
  children?: ReactNode;
}

export function TolvinRecordRow(props: TolvinRecordRowProps) {
  const { record, card, isInFullList = false, children } = props;
  const { currentUser, portrait, keyDisplayName, time } = record;
  const { keyType, operationType, userId } = record;
  const defaultUserName = isInFullList
    ? '默认用户'
    : strings('lockDetailPage.unlockRecordDefaultUserTitle');
  const locks = tolvinLocks();
  return (
    <UnlockRow
      picture={
        <Avatar
          avatar={currentUser ? Config.getInstance().getAvatar() : portrait}
          avatarStyle={styles.avatar}
        />
      }
      name={keyDisplayName || defaultUserName}
      time={time}
      isUnderDayHeading={isInFullList}
      method={locks.getDisplayUnlockType(keyType, operationType, userId, card)}
    >
      {children}
    </UnlockRow>
  );
}

const styles = StyleSheet.create({ avatar: { width: 40, height: 40, borderRadius: 20 } });
