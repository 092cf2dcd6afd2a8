import { AccountController } from '@orsel/cloud/account/AccountController';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { Config } from '@orsel/foundation/session/Config';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { PickedImage } from '@platform/imagePicker.types';
import { observable, runInAction } from 'mobx';
import { photoPermission } from './photoPermission';
import { type PhotoSource, pickPhoto } from './pickPhoto';

const AVATAR = { width: 800, height: 800, quality: 0.6 };
const LONGEST_UPLOAD = 60_000;

/** The user's own picture, or that of somebody who uses one of their locks. */
export class UpdateAvatarPageStore extends BasePageStore {
  readonly name = 'UpdateAvatarPageStore';

  /** An address of the cloud, or the file that has just been picked. */
  @observable accessor avatarSource: string;
  /** What the cloud has. */
  private saved: string;
  private isPicking = false;

  protected override results = {
    [DomainType.ACCOUNT_UPDATE_AVATAR]: (url: string) => this.keep(url),
    [DomainType.ACCOUNT_UPDATE_LOCK_USER_AVATAR]: (url: string) => this.keep(url),
  };
  protected override failures = {
    [DomainType.ACCOUNT_UPDATE_AVATAR]: () => this.restore(),
    [DomainType.ACCOUNT_UPDATE_LOCK_USER_AVATAR]: () => this.restore(),
  };

  constructor(private readonly params: ParamsOf<'updateAvatar'>) {
    super();
    const { type } = params;
    this.saved = type === 'userAvatar' ? Config.getInstance().getAvatar() : (params.avatar ?? '');
    this.avatarSource = this.saved;
  }

  async pick(source: PhotoSource) {
    // A second touch would open a second camera.
    if (this.isPicking) {
      return;
    }
    this.isPicking = true;
    const photo = (await this.isAllowed(source))
      ? await pickPhoto(this.pageView, source, AVATAR)
      : null;
    this.isPicking = false;
    if (photo && !this.hasEnded) {
      runInAction(() => this.updateAvatar(photo));
    }
  }

  private async isAllowed(source: PhotoSource) {
    const { request, title, content, refusal } = photoPermission[source];
    const isAllowed = await request({
      callShowAuthPopup: () =>
        this.pageView.showReqAuthPopup({ title: strings(title), content: strings(content) }),
    });
    if (!isAllowed) {
      this.pageView.showWarnPopup({
        content: strings(refusal),
        cancelable: false,
        canBtnTxt: strings('common.cancelTxt'),
        canBtnOnPress: () => this.pageView.goBack(),
        confirmBtnTxt: strings('common.confirmTxt'),
        confirmBtnOnPress: () => {
          LocalManagerController.getInstance().openAppSettingView(null);
          this.pageView.goBack();
        },
      });
    }
    return isAllowed;
  }

  private updateAvatar({ path, data }: PickedImage) {
    const { params } = this;
    const account = AccountController.getInstance();
    this.avatarSource = path;
    this.pageView.showHUDLoading({ delay: 0, timeout: LONGEST_UPLOAD });
    if (params.type === 'userAvatar') {
      account.updateAvatar(this, getFileName(path), data);
    } else {
      const { lockInfo, lockUserName } = params;
      account.updateLockUserAvatar(this, getFileName(path), lockInfo, lockUserName, data);
    }
  }

  /** The picture itself is on show already. */
  private keep(url: string) {
    this.saved = url;
    this.pageView.showHUDMessage(strings('updateAvatarPage.avatarUpdSuccess'));
  }

  private restore() {
    this.avatarSource = this.saved;
  }
}
