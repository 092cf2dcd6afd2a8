import { likelyLeadOfLock } from '@orsel/foundation/storage/lockTimeZone';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { askWhether } from '../dialogs/confirm';

/**
 * A temporary password holds the phone's time of day, and the lock looks at its own clock. Whoever is in another
 * time zone hears so before they give the password to a guest.
 */
export async function acceptsLockTime(pageView: BaseComponent, lockSn: string): Promise<boolean> {
  const lead = await likelyLeadOfLock(lockSn);
  return (
    lead === 0 ||
    askWhether(pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('createTempPwdPage.otherTimeZone', {
        time: timestampToDate(Date.now() + lead),
      }),
      confirmBtnTxt: strings('createTempPwdPage.createAnyway'),
    })
  );
}
