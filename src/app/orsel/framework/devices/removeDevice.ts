import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isSanitizer } from '@orsel/devices/cardKinds';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { strings } from '@orsel/i18n/strings';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { BasePageStore } from '../BasePageStore';

/** Removes a device from the account. Its screens and the home screen are notified by an event. */
export async function removeDevice(store: BasePageStore, card: CardDeviceInfoModel): Promise<void> {
  const removal: Operation<unknown> = isSanitizer(card)
    ? sanitizers().deleteDevice(card.sn, card.deviceModel)
    : cloudOf(card).removeFromAccount();
  const submission = store.submitChange(removal, {
    messageIfUserLeft: strings('done.deleted', { name: card.name }),
    onFailure: ({ code }) => {
      if (Number(code) === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
        // "The lock has pending tasks", despite the name of the text.
        store.pageView.showTip(strings('generalLockAddLockUserPage.userAddingFailedTitle'));
      }
    },
  });
  if (!(await removal).failure && !isSanitizer(card)) {
    // The temporary passwords of the lock are no longer valid, so their history is deleted. All lock families
    // share this history.
    d1Locks().clearTempPwdHistory(card.sn);
  }
  await submission;
}
