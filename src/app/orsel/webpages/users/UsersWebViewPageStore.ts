import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { EventType } from '@orsel/foundation/constants/EventType';
import { identity } from '@orsel/foundation/constants/identity';
import { notifications } from '@orsel/foundation/constants/notifications';
import { webPages } from '@orsel/foundation/constants/webPages';
import { showAddPhoneResult } from '@orsel/framework/lock/showAddPhoneResult';
import { isAboutOtherLock } from '@orsel/framework/lock/whenLockPushArrives';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';

const { H5_MESSAGE_CMD: cmd } = webPages;

/** Store for the pages with a lock's users. */
export class UsersWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_TO_EDIT_USER_INFO]: forUser((user) => {
      this.needsRefresh = true;
      this.pageView.toEditLockUserInfoPage(user);
    }),
    [cmd.H5_TO_MINI_APP_TO_CUSTOM_THEME]: forUser((user) => this.pageView.toCustomThemePage(user)),
    [cmd.H5_TO_MINI_APP_TO_VOICE_MESSAGE]: forUser((user) => {
      this.needsRefresh = true;
      this.pageView.toVoiceMessagePage(user);
    }),
    [cmd.H5_TO_MINI_APP_TO_GET_BJ6_AUTH_KEY_INFO]: (message) =>
      this.answerPage(message, this.page.bj6AuthKeyInfo),
  };

  /** True if the page's data about a user may be outdated. The data doesn't include the user's theme. */
  private needsRefresh = false;

  override componentDidMount(): void {
    super.componentDidMount();
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) => {
      const { lockInfo } = this;
      if (
        push.type === notifications.HOME_PUSH_TYPE_REMOTE_ADD_PHONE_RESULT &&
        lockInfo &&
        !isAboutOtherLock(push, lockInfo)
      ) {
        showAddPhoneResult(this.pageView, lockInfo, push.data, getInvitationBrand(lockInfo));
      }
    });
  }

  override onReturn(): void {
    if (this.needsRefresh) {
      this.needsRefresh = false;
      this.postMessageToH5({ cmd: cmd.H5_TO_MINI_APP_REFRESH_USER_INFO, retCode: 0, data: null });
    }
  }
}

/**
 * Returns the brand name that signs invitations to the lock's users. The profile only contains it in the
 * feature for temporary passwords, `Otp`.
 */
function getInvitationBrand({ featuresProfile }: CardDeviceInfoModel): string {
  const otp = featuresProfile?.find(({ Code }) => Code === 'Otp');
  return (otp && getLocalizedField(otp, 'shareSignName')) || identity.APP_DEVELOPER.BRAND_NAME;
}

/** Runs `open` with the user record from the page. Ignores invalid records. */
const forUser =
  (open: (user: LockUserRow) => void) =>
  ({ data }: H5Message) => {
    const fields = fieldsOf(data);
    // The page can omit `userName` for a user without a name.
    const user = { ...fields, userName: fields.userName ?? '' };
    if (isLockUser(user)) {
      open(user);
    }
  };

function isLockUser(data: unknown): data is LockUserRow {
  const { id, userName } = fieldsOf(data);
  return typeof id === 'number' && typeof userName === 'string';
}
