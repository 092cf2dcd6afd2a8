import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { RecordIcon } from '@orsel/lockdetail/lastrecords/RecordIcon';
import { RecordPhoto } from '@orsel/lockdetail/lastrecords/RecordPhoto';
import { UnlockRow } from '@orsel/lockdetail/lastrecords/UnlockRow';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import type { D1Alarm } from './D1UnlockRecordPageStore';

interface AlarmRowProps {
  alarm: D1Alarm;
  /** Where a pressed photo is shown. */
  screen: BaseComponent;
}

/** Something went wrong at a D1 lock. */
export function AlarmRow({ alarm, screen }: AlarmRowProps) {
  const { triggerTime, isExistPhoto, alartUrl } = alarm;
  const { title, icon } = SmartLockLocalController.getInstance().getDisplayWarningType(alarm);
  return (
    <UnlockRow
      picture={icon && <RecordIcon name={icon} color={COLOR.COLOR_DA1111} />}
      name={title}
      time={triggerTime * 1000}
      how=""
      inDay
      color={COLOR.COLOR_DA1111}
    >
      {!!isExistPhoto && alartUrl && <RecordPhoto imageUrl={alartUrl} screen={screen} />}
    </UnlockRow>
  );
}
