import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { strings } from '@orsel/i18n/strings';

const { TIME_STAMP_72_HOUR: MAX_WAIT_MS } = remoteOperations.DATA_TIME_STAMP;

/** Explains that the lock will apply a change later, and when the request expires. */
export function showPendingChange(
  page: BaseComponent,
  { ctime = Date.now() }: PendingUserChange,
  text: 'lockUserListPage.modifyUserWaitingContent' | 'lockUserDetailPage.modifyUserWaitingContent',
): void {
  page.showTip(strings(text, { time: timestampToDate(ctime + MAX_WAIT_MS) }));
}
