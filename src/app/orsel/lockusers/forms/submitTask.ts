import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { LoadingOptions } from '@orsel/framework/hud/LoadingOptions';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import type { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { type StringKey, strings } from '@orsel/i18n/strings';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

interface SubmitTexts {
  /** Tells that the lock will do it. */
  submitted: StringKey;
  /** Whom it is about. They may have become somebody else in the form meanwhile. */
  name?: string;
}

/**
 * Waits until the cloud has taken something that a General lock is to do when it next calls there, and
 * closes the screen. The lock has one such task at a time.
 */
export function submitTask(
  store: BasePageStore,
  task: Operation<unknown>,
  { submitted, name, ...loading }: SubmitTexts & LoadingOptions,
): Promise<void> {
  const { pageView } = store;
  const text = strings(submitted);
  return store.submitChange(task, {
    ...loading,
    messageIfUserLeft: name
      ? strings('done.about', { name, end: text })
      : strings('done.earlier', { end: text }),
    onSuccess: () => {
      pageView.showHUDMessage(text);
      pageView.goBack();
    },
    onFailure: ({ code }) => {
      if (Number(code) === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
        showPopupAndGoBack(pageView, {
          headerTitle: strings('common.tipTxt'),
          content: strings('generalLockAddLockUserPage.userAddingFailedTitle'),
        });
      }
    },
  });
}

/** The same for what the lock does only for whoever types their password on it first. */
export async function submitTaskWithPassword(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  taskWith: (password: string) => Operation<unknown>,
  filing: SubmitTexts,
): Promise<void> {
  const title: StringKey = card.supportRemoteDualPwd
    ? 'generalLockAddLockUserPage.adminAndUserPasswordTitle'
    : 'generalLockAddLockUserPage.userPasswordTip';
  const password = await promptForLockPassword(store, card, { title: strings(title) });
  if (password !== undefined) {
    await submitTask(store, taskWith(password), {
      ...filing,
      delay: 0,
      message: strings('common.hubLoadingTitle2'),
    });
  }
}

/** Somebody new, or a user without an app so far, can open the lock with the phone of this number. */
export function submitPhoneNumber(
  store: BasePageStore & { readonly number: PhoneNumber },
  card: CardDeviceInfoModel,
  { userName, id }: { readonly userName: string; readonly id?: ListedUser['id'] },
): Promise<void> {
  const { digits, country } = store.number;
  return submitTaskWithPassword(
    store,
    card,
    (password) =>
      generalLocks().remoteAddGeneralLockUserPhoneNumber(
        digits,
        country.tel,
        card,
        userName,
        password,
        id,
      ),
    { submitted: 'generalLockAddLockUserPage.userAddingTitle', name: digits },
  );
}
