import { estimateLockTimeOffsetMs } from '@orsel/foundation/storage/lockTimeZone';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { confirm } from '../dialogs/confirm';

/**
 * Warns if the lock and the phone are in different time zones. A temporary password contains the phone's
 * local time, but the lock compares that time with its own clock. Resolves to false if the user then cancels.
 */
export async function confirmLockTimeZone(
  pageView: BaseComponent,
  lockSn: string,
): Promise<boolean> {
  const offsetMs = await estimateLockTimeOffsetMs(lockSn);
  return (
    offsetMs === 0 ||
    confirm(pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('createTempPwdPage.otherTimeZone', {
        time: timestampToDate(Date.now() + offsetMs),
      }),
      confirmBtnTxt: strings('createTempPwdPage.createAnyway'),
    })
  );
}
