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
  successKey: StringKey;
  /** Name or phone number of the lock user. */
  name?: string;
}

/**
 * Sends a task for a General lock to the cloud, and closes the screen when the cloud has accepted it. The
 * lock runs the task when it next connects to the cloud. Until then, the cloud accepts no other task.
 */
export function submitTask(
  store: BasePageStore,
  task: Operation<unknown>,
  { successKey, name, ...loading }: SubmitTexts & LoadingOptions,
): Promise<void> {
  const { pageView } = store;
  const text = strings(successKey);
  return store.submitChange(task, {
    ...loading,
    // `end` is the end of the message.
    messageIfUserLeft: name
      ? strings('done.about', { name, end: text })
      : strings('done.earlier', { end: text }),
    onSuccess: () => {
      pageView.showHUDMessage(text);
      pageView.goBack();
    },
    onFailure: ({ code }) => {
      // The lock hasn't fetched its previous task yet.
      if (Number(code) === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
        showPopupAndGoBack(pageView, {
          headerTitle: strings('common.tipTxt'),
          content: strings('generalLockAddLockUserPage.userAddingFailedTitle'),
        });
      }
    },
  });
}

/** Prompts for a lock password, then submits the task that `createTask` creates with the password. */
export async function submitTaskWithPassword(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  createTask: (password: string) => Operation<unknown>,
  texts: SubmitTexts,
): Promise<void> {
  const title: StringKey = card.supportRemoteDualPwd
    ? 'generalLockAddLockUserPage.adminAndUserPasswordTitle'
    : 'generalLockAddLockUserPage.userPasswordTip';
  const password = await promptForLockPassword(store, card, { title: strings(title) });
  if (password !== undefined) {
    await submitTask(store, createTask(password), {
      ...texts,
      delay: 0,
      message: strings('common.hubLoadingTitle2'),
    });
  }
}

/** Adds the number in `store.number` to the lock, for a new user or for the existing user with this `id`. */
export function submitEnteredPhoneNumber(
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
    { successKey: 'generalLockAddLockUserPage.userAddingTitle', name: digits },
  );
}
