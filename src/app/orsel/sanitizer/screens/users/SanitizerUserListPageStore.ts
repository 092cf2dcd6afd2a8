import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loaded } from '@orsel/framework/Loaded';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { sanitizers } from '../../logic/SanitizerLocalController';

export class SanitizerUserListPageStore extends BasePageStore {
  readonly name = 'SanitizerUserListPageStore';
  readonly users = new Loaded(this, async () => {
    const { sn, deviceModel } = this.deviceInfo;
    const answer = await sanitizers().getUserList(sn, deviceModel);
    return answer.failure ? answer : { data: answer.data.data ?? [] };
  });

  constructor(readonly deviceInfo: CardDeviceInfoModel) {
    super();
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_SANITIZER_USER_LIST, () => this.users.load());
  }

  override componentDidMount(): void {
    this.users.load();
  }

  @actionBound addUser(): void {
    const { deviceInfo, pageView } = this;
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
