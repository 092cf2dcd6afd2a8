import { accounts } from '@orsel/cloud/account/AccountController';
import { Config } from '@orsel/foundation/session/Config';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { offerSettings } from '@orsel/framework/dialogs/offerSettings';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import { type PhotoSource, pickPhoto } from '@orsel/framework/pickPhoto';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { PickedImage } from '@platform/imagePicker.types';
import { actionBound, observable, runInAction } from 'mobx';
import { photoPermission } from './photoPermission';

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
      await this.whileLoading(this.updateAvatar(photo), { delay: 0, onLeave: this.showSaved });
    }
  });

  private async isAllowed(source: PhotoSource) {
    const { request, title, content, refusal } = photoPermission[source];
    const isAllowed = await request({
      callShowAuthPopup: () =>
        this.pageView.showReqAuthPopup({ title: strings(title), content: strings(content) }),
    });
    if (!isAllowed && !this.isLeft) {
      await offerSettings(this.pageView, strings(refusal));
    }
    return isAllowed;
  }

  private updateAvatar(photo: PickedImage) {
    runInAction(() => {
      this.avatarSource = photo.path;
    });
    return this.request(this.upload(photo), {
      take: (url) => {
        this.saved = url;
        // That itself need not come first.
        this.avatarSource = photo.path;
        this.pageView.showHUDMessage(strings('updateAvatarPage.avatarUpdSuccess'));
      },
      onFailure: this.showSaved,
    });
  }

  @actionBound private showSaved() {
    this.avatarSource = this.saved;
  }

  private upload({ path, data }: PickedImage) {
    const { params } = this;
    const account = accounts();
    const name = getFileName(path);
    return params.type === 'userAvatar'
      ? account.updateAvatar(name, data)
      : account.updateLockUserAvatar(name, params.lockInfo, params.lockUserName, data);
  }
}
