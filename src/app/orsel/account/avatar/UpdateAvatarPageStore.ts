import { accounts } from '@orsel/cloud/account/AccountController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { deletePhotoFile, type PhotoSource, pickPhoto } from '@orsel/framework/pickPhoto';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { PickedImage } from '@platform/imagePicker.types';
import { actionBound, observable } from 'mobx';
import { photoPermission } from './photoPermission';

const AVATAR_OPTIONS = { width: 800, height: 800, quality: 0.6 };

/** Changes the avatar of the signed-in user or of a lock user. */
export class UpdateAvatarPageStore extends BasePageStore {
  readonly name = 'UpdateAvatarPageStore';

  /** URL, or the local path of a photo that has just been selected. */
  @observable accessor avatarSource: string;
  private savedAvatar: string;

  constructor(private readonly params: ParamsOf<'updateAvatar'>) {
    super();
    const { type } = params;
    this.savedAvatar =
      type === 'userAvatar' ? Config.getInstance().getAvatar() : (params.avatar ?? '');
    this.avatarSource = this.savedAvatar;
  }

  override componentWillMount() {
    super.componentWillMount();
    if (this.params.type === 'userAvatar') {
      this.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, () =>
        this.setSavedAvatar(Config.getInstance().getAvatar()),
      );
    }
  }

  readonly pick = ignoreWhilePending(async (source: PhotoSource) => {
    const isAllowed = await this.requestPermission(source);
    const photo = isAllowed && (await pickPhoto(this.pageView, source, AVATAR_OPTIONS));
    if (!photo) {
      return;
    }
    // Deletes the file when the screen closes, or immediately if it has already closed.
    this.addCleanup(() => deletePhotoFile(photo));
    if (!this.isUnmounted) {
      await this.updateAvatar(photo);
    }
  });

  private async requestPermission(source: PhotoSource) {
    const { request, title, content, refusal } = photoPermission[source];
    const isAllowed = await request({
      // Explains why the app needs the permission, while the system's prompt is open.
      callShowAuthPopup: () =>
        this.pageView.showReqAuthPopup({ title: strings(title), content: strings(content) }),
    });
    if (!isAllowed && !this.hasUserLeft) {
      await promptToOpenSettings(this.pageView, strings(refusal));
    }
    return isAllowed;
  }

  private updateAvatar(photo: PickedImage) {
    const { path } = photo;
    const successMessage = strings('updateAvatarPage.avatarUpdSuccess');
    const uploadRequest = this.upload(photo);
    this.showAvatar(path);
    // Runs even if the user stops waiting, unlike `onSuccess` below.
    uploadRequest.then(({ data }) => {
      if (data) {
        this.setSavedAvatar(data);
      } else if (this.avatarSource === path) {
        this.showAvatar(this.savedAvatar);
      }
    });
    return this.submitChange(uploadRequest, {
      delay: 0,
      messageIfUserLeft: successMessage,
      onSuccess: () => this.pageView.showHUDMessage(successMessage),
    });
  }

  @actionBound private showAvatar(avatarSource: string) {
    this.avatarSource = avatarSource;
  }

  /** Also shows the new avatar, unless a newly selected photo is visible. */
  @actionBound private setSavedAvatar(avatar: string) {
    if (this.avatarSource === this.savedAvatar) {
      this.avatarSource = avatar;
    }
    this.savedAvatar = avatar;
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
