import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { RecordIcon } from '@orsel/framework/records/RecordIcon';
import { RecordPhoto } from '@orsel/framework/records/RecordPhoto';
import { UnlockRow } from '@orsel/framework/records/UnlockRow';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { D1Alarm } from './D1UnlockRecordPageStore';

interface AlarmRowProps {
  alarm: D1Alarm;
  /** The screen on which a pressed photo opens. */
  screen: BaseComponent;
}

/** Shows an alarm like an unlock record, but in red. */
export function AlarmRow({ alarm, screen }: AlarmRowProps) {
  const { triggerTime, isExistPhoto, alartUrl } = alarm;
  const { title, icon } = d1Locks().getDisplayWarningType(alarm);
  return (
    <UnlockRow
      picture={icon && <RecordIcon name={icon} color={COLOR.COLOR_DA1111} />}
      name={title}
      time={triggerTime * 1000}
      method=""
      isUnderDayHeading
      color={COLOR.COLOR_DA1111}
    >
      {!!isExistPhoto && alartUrl && (
        <RecordPhoto imageUrl={alartUrl} label={title} screen={screen} />
      )}
    </UnlockRow>
  );
}
