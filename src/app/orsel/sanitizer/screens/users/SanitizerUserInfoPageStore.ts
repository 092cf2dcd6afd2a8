import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerUser } from '../../routes';
import { isMaster, userTitle } from './userTitle';

export class SanitizerUserInfoPageStore extends BasePageStore {
  readonly name = 'SanitizerUserInfoPageStore';

  constructor(
    private readonly deviceInfo: CardDeviceInfoModel,
    readonly userInfo: SanitizerUser,
  ) {
    super();
  }

  get mayDelete(): boolean {
    return this.deviceInfo.master && !isMaster(this.userInfo);
  }

  @actionBound async deleteUser(): Promise<void> {
    const { deviceInfo, userInfo, pageView } = this;
    const isMeant = await askWhether(pageView, {
      content: strings('sanitizerUserInfoPage.deleteUserPopContent'),
      confirmBtnTxt: strings('common.deleteTxt'),
      isDangerous: true,
    });
    if (!isMeant) {
      return;
    }
    const { sn, deviceModel } = deviceInfo;
    await this.request(sanitizers().deleteUser(sn, deviceModel, userInfo.uid), {
      done: strings('done.deleted', { name: userTitle(userInfo) }),
      take: () => pageView.goBack(),
      onFailure: ({ displayMessage }) => {
        if (!displayMessage) {
          pageView.showHUDMessage(strings('sanitizerUserInfoPage.deleteFailedMsg'));
        }
      },
    });
  }
}
