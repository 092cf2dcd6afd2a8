import { Config } from '@orsel/foundation/session/Config';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { TolvinRecord } from '../store/LockStoreWithRecords';
import { UnlockRow } from './UnlockRow';

interface TolvinRecordRowProps {
  record: TolvinRecord;
  card: CardDeviceInfoModel;
  children?: ReactNode;
}

export function TolvinRecordRow({ record, card, children }: TolvinRecordRowProps) {
  const { currentUser, portrait, keyDisplayName, time } = record;
  const { keyType, operationType, userId } = record;
  const locks = LocalManagerController.getInstance();
  return (
    <UnlockRow
      picture={
        <Avatar
          avatar={currentUser ? Config.getInstance().getAvatar() : portrait}
          avatarStyle={styles.avatar}
        />
      }
      name={keyDisplayName || strings('lockDetailPage.unlockRecordDefaultUserTitle')}
      time={time}
      how={locks.getDisplayUnlockType(keyType, operationType, userId, card)}
    >
      {children}
    </UnlockRow>
  );
}

const styles = StyleSheet.create({ avatar: { width: 40, height: 40, borderRadius: 20 } });
