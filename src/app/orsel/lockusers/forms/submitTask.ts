import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { LoadingOptions } from '@orsel/framework/hud/LoadingOptions';
import { askLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import type { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { type StringKey, strings } from '@orsel/i18n/strings';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

interface Filing {
  /** Tells that the lock will do it. */
  filed: StringKey;
  /** Whom it is about. They may have become somebody else in the form meanwhile. */
  name?: string;
}

/**
 * Waits until the cloud has taken something that a General lock is to do when it next calls there, and
 * closes the screen. The lock has one such task at a time.
 */
export function fileTask(
  store: BasePageStore,
  task: Operation<unknown>,
  { filed, name, ...loading }: Filing & LoadingOptions,
): Promise<void> {
  const { pageView } = store;
  const text = strings(filed);
  return store.order(task, {
    ...loading,
    done: name
      ? strings('done.about', { name, end: text })
      : strings('done.earlier', { end: text }),
    take: () => {
      pageView.showHUDMessage(text);
      pageView.goBack();
    },
    onFailure: ({ code }) => {
      if (Number(code) === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
        tellAndLeave(pageView, {
          headerTitle: strings('common.tipTxt'),
          content: strings('generalLockAddLockUserPage.userAddingFailedTitle'),
        });
      }
    },
  });
}

/** The same for what the lock does only for whoever types their password on it first. */
export async function fileWithPassword(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  taskWith: (password: string) => Operation<unknown>,
  filing: Filing,
): Promise<void> {
  const title: StringKey = card.supportRemoteDualPwd
    ? 'generalLockAddLockUserPage.adminAndUserPasswordTitle'
    : 'generalLockAddLockUserPage.userPasswordTip';
  const password = await askLockPassword(store, card, { title: strings(title) });
  if (password !== undefined) {
    await fileTask(store, taskWith(password), {
      ...filing,
      delay: 0,
      message: strings('common.hubLoadingTitle2'),
    });
  }
}

/** Somebody new, or a user without an app so far, can open the lock with the phone of this number. */
export function filePhoneNumber(
  store: BasePageStore & { readonly number: PhoneNumber },
  card: CardDeviceInfoModel,
  { userName, id }: { readonly userName: string; readonly id?: ListedUser['id'] },
): Promise<void> {
  const { digits, country } = store.number;
  return fileWithPassword(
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
    { filed: 'generalLockAddLockUserPage.userAddingTitle', name: digits },
  );
}
