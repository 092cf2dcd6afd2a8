import { Base64Image } from '@components/Base64Image';
import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { records } from '@orsel/foundation/constants/records';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { strings } from '@orsel/i18n/strings';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { StyleSheet, View } from 'react-native';
import type { D1Record } from '../store/LockStoreWithRecords';
import { UnlockRow } from './UnlockRow';

const { PHONE_UNLOCK_EVENT, TEMP_PASSWORD_UNLOCK_EVENT } = records.D1_UNLOCK_KEY_TYPE;
const { PIC } = remoteOperations.REMOTE_UNLOCK_TYPE;

interface D1RecordRowProps {
  record: D1Record;
  /** Where a pressed photo is shown. */
  screen: BaseComponent;
}

export function D1RecordRow({ record, screen }: D1RecordRowProps) {
  const { type, openTime, taskType, imageUrl } = record;
  const { title, icon } = SmartLockLocalController.getInstance().getDisplayUnlockType(type);
  return (
    <UnlockRow
      picture={
        <View style={styles.disc}>
          <Icon name={icon} color={COLOR.COLOR_2550F7} />
        </View>
      }
      name={nameIn(record)}
      time={openTime * 1000}
      how={title}
    >
      {taskType === PIC && imageUrl && (
        <Base64Image
          imageUrl={imageUrl}
          style={styles.photo}
          onPress={() => screen.showBigPicView(imageUrl)}
        />
      )}
    </UnlockRow>
  );
}

function nameIn({ type, displayName, lockUid }: D1Record): string {
  switch (type) {
    case PHONE_UNLOCK_EVENT:
      return displayName || strings('lockDetailPage.unlockRecordUserNameTitle', { uid: '' });
    case TEMP_PASSWORD_UNLOCK_EVENT:
      return strings('lockDetailPage.unlockRecordVisitorTitle');
    default:
      return strings('lockDetailPage.unlockRecordUserNameTitle', { uid: lockUid });
  }
}

const styles = StyleSheet.create({
  disc: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: `${COLOR.COLOR_2550F7}14`,
  },
  // The camera lies on its side.
  photo: { width: 44, height: 44, transform: [{ rotate: '90deg' }] },
});
