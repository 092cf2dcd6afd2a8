import { estimateLockTimeOffsetMs } from '@orsel/foundation/storage/lockTimeZone';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { confirm } from '../dialogs/confirm';

/**
 * A temporary password holds the phone's time of day, and the lock looks at its own clock. Whoever is in another
 * time zone hears so before they give the password to a guest.
 */
export async function confirmLockTimeZone(
  pageView: BaseComponent,
  lockSn: string,
): Promise<boolean> {
  const lead = await estimateLockTimeOffsetMs(lockSn);
  return (
    lead === 0 ||
    confirm(pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('createTempPwdPage.otherTimeZone', {
        time: timestampToDate(Date.now() + lead),
      }),
      confirmBtnTxt: strings('createTempPwdPage.createAnyway'),
    })
  );
}
