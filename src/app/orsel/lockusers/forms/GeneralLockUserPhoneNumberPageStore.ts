import { PhoneNumber } from '@orsel/account/country/PhoneNumber';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import type { ParamsOf } from '@orsel/framework/routes';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { fileWithPassword } from './fileTask';
import { takesNoPhone } from './takesNoPhone';

const locks = () => GeneralLocalManagerController.getInstance();

export class GeneralLockUserPhoneNumberPageStore extends BasePageStore {
  readonly name = 'GeneralLockUserPhoneNumberPageStore';
  readonly number = new PhoneNumber(this);
  /** The cloud has taken a new number. */
  addSuccess = false;

  constructor(private readonly params: ParamsOf<'generalLockUserPhoneNumberPage'>) {
    super();
  }

  override componentDidMount(): void {
    this.forbidCapture();
  }

  readonly addPhoneNumber = oneAtATime(async () => {
    const { number, pageView } = this;
    const { lockInfo, userInfo, userList = [] } = this.params;
    if (!number.check()) {
      pageView.showHUDMessage(strings('generalLockUserPhoneNumberPage.phoneNumberError'));
    } else if (!takesNoPhone(pageView, userList, number.digits, 'common.confirmTxt')) {
      await fileWithPassword(
        this,
        lockInfo,
        (password) =>
          locks().remoteAddGeneralLockUserPhoneNumber(
            number.digits,
            number.country.tel,
            lockInfo,
            userInfo.userName,
            password,
            userInfo.id,
          ),
        () => {
          this.addSuccess = true;
        },
      );
    }
  });

  readonly deletePhoneNumber = oneAtATime(async () => {
    const isMeant = await askWhether(this.pageView, {
      headerTitle: strings('common.deleteTxt'),
      content: strings('generalLockUserPhoneNumberPage.deletePhoneNumberContent'),
    });
    if (isMeant && (await this.isReachable())) {
      const { lockInfo, userInfo } = this.params;
      await fileWithPassword(
        this,
        lockInfo,
        (password) => locks().remoteDeleteGeneralLockUserPhoneNumber(lockInfo, userInfo, password),
        () => AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST),
      );
    }
  });

  /** Some locks share themselves only while they are. If not, the user is told. */
  private async isReachable(): Promise<boolean> {
    const { lockInfo } = this.params;
    if (!lockInfo.shareUserNeedDeviceKeepAlive) {
      return true;
    }
    const check = locks().checkKeepAlive(lockInfo);
    await this.whileLoading(this.request(check));
    return (await check).failure === undefined;
  }
}
