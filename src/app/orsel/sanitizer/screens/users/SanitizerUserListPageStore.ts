/*
 * Loads the users of a sanitizer and keeps the list current while the page is open. A list from
 * the route parameters is shown first, but mounting starts a load in any case. Later, one event
 * reloads the list and another takes out a single user without a request, so a removed user
 * disappears even if reloading fails.
 */
import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loadable } from '@orsel/framework/Loadable';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { sanitizers } from '../../logic/SanitizerLocalController';

export class SanitizerUserListPageStore extends BasePageStore {
  readonly name = 'SanitizerUserListPageStore';
  readonly deviceInfo: CardDeviceInfoModel;
  /**
   * `deviceInfo` is not assigned yet when this field is initialized. That works because the
   * function reads it only when a load runs, after the constructor.
   */
  readonly users = new Loadable<readonly DeviceUser[]>(this, async () => {
    const { sn, deviceModel } = this.deviceInfo;
    const outcome = await sanitizers().getUserList(sn, deviceModel);
    // An answer without a list counts as an empty one, while a failure is passed on unchanged.
    return outcome.failure ? outcome : { data: outcome.data.data ?? [] };
  });

  constructor({ deviceInfo, userList }: ParamsOf<'sanitizerUserListPage'>) {
    super();
    this.deviceInfo = deviceInfo;
    this.users.refreshOnReturn();
    if (userList) {
      this.users.setValue(userList);
    }
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_SANITIZER_USER_LIST, () => this.users.load());
    this.addListener(EventType.EVENT_TYPE_ON_DEVICE_USER_GONE, (removedUserId) => {
      const { value: users = [] } = this.users;
      this.users.setValue(users.filter(({ uid }) => uid !== removedUserId));
    });
  }

  override componentDidMount(): void {
    this.users.load();
  }

  @actionBound addUser(): void {
    const { deviceInfo, pageView } = this;
    // The next page uses this list to recognize known numbers. The administrator is in it too and
    // counts towards the limit.
    const userList = this.users.value ?? [];
    if (userList.length >= locks.DEFAULT_MAX_USERS) {
      pageView.showWarnPopup({
        content: strings('lockUserListPage.userCountLimitTitle'),
        confirmBtnTxt: strings('common.confirmTxt'),
      });
    } else {
      pageView.push('sanitizerAddUserPage', { deviceInfo, userList });
    }
  }
}
