import { COLOR } from '@orsel/foundation/constants/COLOR';
import { records } from '@orsel/foundation/constants/records';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { D1Record } from '@orsel/generallock/lockCloud';
import { strings } from '@orsel/i18n/strings';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { BaseComponent } from '../BaseComponent';
import { RecordIcon } from './RecordIcon';
import { RecordPhoto } from './RecordPhoto';
import { UnlockRow } from './UnlockRow';

const { PHONE_UNLOCK_EVENT, TEMP_PASSWORD_UNLOCK_EVENT } = records.D1_UNLOCK_KEY_TYPE;
/** The `taskType` of records with a photo. */
const { PIC } = remoteOperations.REMOTE_UNLOCK_TYPE;

interface D1RecordRowProps {
  record: D1Record;
  screen: BaseComponent;
  /** True on the screen with all records, which groups them by day and is always in Chinese. */
  isInFullList?: boolean;
}

export function D1RecordRow({ record, screen, isInFullList = false }: D1RecordRowProps) {
  const { type, openTime, taskType, imageUrl } = record;
  const { title, icon } = d1Locks().getDisplayUnlockType(type);
  const label = userNameOf(record, isInFullList ? chineseNames : translatedNames());
  return (
    <UnlockRow
      picture={<RecordIcon name={icon} color={COLOR.COLOR_2550F7} />}
      name={label}
      time={openTime * 1000}
      method={title}
      isUnderDayHeading={isInFullList}
    >
      {Number(taskType) === PIC && (
        <RecordPhoto imageUrl={imageUrl} label={label} screen={screen} />
      )}
    </UnlockRow>
  );
}

const chineseNames = { visitor: '访客', user: (uid: number | '') => `用户${uid}` };
const translatedNames = () => ({
  visitor: strings('lockDetailPage.unlockRecordVisitorTitle'),
  user: (uid: number | '') => strings('lockDetailPage.unlockRecordUserNameTitle', { uid }),
});

function userNameOf({ type, displayName, lockUid }: D1Record, names: typeof chineseNames): string {
  // The cloud sometimes sends `type` as a string.
  switch (Number(type)) {
    case PHONE_UNLOCK_EVENT:
      return displayName || names.user('');
    case TEMP_PASSWORD_UNLOCK_EVENT:
      return names.visitor;
    default:
      return names.user(lockUid ?? '');
  }
}
