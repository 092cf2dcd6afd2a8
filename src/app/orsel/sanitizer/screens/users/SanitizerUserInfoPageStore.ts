/*
 * Decides whether the shown user can be removed, and removes that user after a confirmation. After
 * success the page closes; after a failure it stays open, so the user can try again.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerUser } from '../../routes';
import { isAdministrator, userTitle } from './userTitle';

export class SanitizerUserInfoPageStore extends BasePageStore {
  readonly name = 'SanitizerUserInfoPageStore';

  constructor(
    private readonly deviceInfo: CardDeviceInfoModel,
    readonly userInfo: SanitizerUser,
  ) {
    super();
  }

  /**
   * Both conditions are needed: the first keeps ordinary users from removing anyone, the second
   * keeps the administrator from being removed.
   */
  get canDelete(): boolean {
    return this.deviceInfo.master && !isAdministrator(this.userInfo);
  }

  /**
   * Bound to the store, because the page passes this method to its button without the object.
   */
  @actionBound async deleteUser(): Promise<void> {
    const { deviceInfo, userInfo, pageView } = this;
    const isConfirmed = await confirm(pageView, {
      content: strings('sanitizerUserInfoPage.deleteUserPopContent'),
      confirmBtnTxt: strings('common.deleteTxt'),
      isDestructive: true,
    });
    // Nothing has been sent at this point, so cancelling has no effect on the user list.
    if (!isConfirmed) {
      return;
    }
    const { sn, deviceModel } = deviceInfo;
    await this.request(sanitizers().deleteUser(sn, deviceModel, userInfo.uid), {
      messageIfUserLeft: strings('done.deleted', { name: userTitle(userInfo) }),
      onSuccess: () => pageView.goBack(),
      onFailure: ({ displayMessage }) => {
        // Replaces the general error message, which `request` shows in this case.
        if (!displayMessage) {
          pageView.showHUDMessage(strings('sanitizerUserInfoPage.deleteFailedMsg'));
        }
      },
    });
  }
}
