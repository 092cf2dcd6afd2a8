import { AppWideController } from '@orsel/appwide/AppWideController';
import { AccountController } from '@orsel/cloud/account/AccountController';
import { Config } from '@orsel/foundation/session/Config';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { PickedImage } from '@platform/imagePicker.types';
import { observable, runInAction } from 'mobx';
import { photoPermission } from './photoPermission';
import { type PhotoSource, pickPhoto } from './pickPhoto';

const AVATAR = { width: 800, height: 800, quality: 0.6 };

/** The user's own picture, or that of somebody who uses one of their locks. */
export class UpdateAvatarPageStore extends BasePageStore {
  readonly name = 'UpdateAvatarPageStore';

  /** An address of the cloud, or the file that has just been picked. */
  @observable accessor avatarSource: string;
  /** What the cloud has. */
  private saved: string;

  constructor(private readonly params: ParamsOf<'updateAvatar'>) {
    super();
    const { type } = params;
    this.saved = type === 'userAvatar' ? Config.getInstance().getAvatar() : (params.avatar ?? '');
    this.avatarSource = this.saved;
  }

  readonly pick = oneAtATime(async (source: PhotoSource) => {
    const isAllowed = await this.isAllowed(source);
    const photo = isAllowed && (await pickPhoto(this.pageView, source, AVATAR));
    if (photo && !this.hasEnded) {
      await this.whileLoading(this.updateAvatar(photo), { delay: 0 });
    }
  });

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
          AppWideController.getInstance().openAppSettingView();
          this.pageView.goBack();
        },
      });
    }
    return isAllowed;
  }

  private updateAvatar(photo: PickedImage) {
    runInAction(() => {
      this.avatarSource = photo.path;
    });
    return this.request(
      this.upload(photo),
      (url) => {
        // The picture itself is on show already.
        this.saved = url;
        this.pageView.showHUDMessage(strings('updateAvatarPage.avatarUpdSuccess'));
      },
      () => {
        this.avatarSource = this.saved;
      },
    );
  }

  private upload({ path, data }: PickedImage) {
    const { params } = this;
    const account = AccountController.getInstance();
    const name = getFileName(path);
    return params.type === 'userAvatar'
      ? account.updateAvatar(name, data)
      : account.updateLockUserAvatar(name, params.lockInfo, params.lockUserName, data);
  }
}
