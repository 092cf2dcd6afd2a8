import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isSanitizer } from '@orsel/devices/cardKinds';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { strings } from '@orsel/i18n/strings';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { BasePageStore } from '../BasePageStore';

/** Removes a device from the account. An event then closes its screens. */
export async function removeDevice(store: BasePageStore, card: CardDeviceInfoModel): Promise<void> {
  const removal: Operation<unknown> = isSanitizer(card)
    ? sanitizers().deleteDevice(card.sn, card.deviceModel)
    : cloudOf(card).removeFromAccount();
  const submission = store.submitChange(removal, {
    messageIfUserLeft: strings('done.deleted', { name: card.name }),
    onFailure: ({ code }) => {
      if (Number(code) === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
        // The text says that the lock has pending tasks.
        store.pageView.showTip(strings('generalLockAddLockUserPage.userAddingFailedTitle'));
      }
    },
  });
  if (!(await removal).failure && !isSanitizer(card)) {
    // All lock families share this history.
    d1Locks().clearTempPwdHistory(card.sn);
  }
  await submission;
}
