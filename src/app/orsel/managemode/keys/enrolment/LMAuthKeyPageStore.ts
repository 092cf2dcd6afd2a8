import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import type { ParamsOf } from '@orsel/framework/routes';
import { KeyAuthController } from '@orsel/lockchannel/KeyAuthController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { NewKeyInfo } from '@orsel/lockchannel/records/NewKeyInfo';
import { readKeys } from '../../users/lockRecords';
import { type Ending, Enrolment } from './Enrolment';

const { SELECT_AUTH_FINGER, SELECT_HUAWEI_PAY } = ble;

/** Milliseconds for which the user sees the complete finger. */
const LAST_PICTURE = 1000;

const keys = () => KeyAuthController.getInstance();

export class LMAuthKeyPageStore extends ManagedLockStore {
  readonly name = 'LMAuthKeyPageStore';
  readonly enrolment = new Enrolment(this);

  constructor(private readonly params: ParamsOf<'authKey'>) {
    super();
  }

  private get isFinger(): boolean {
    return this.params.authType === SELECT_AUTH_FINGER;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.untilUnmount(() =>
      AppEventBus.emit(EventType.EVENT_TYPE_ON_ADD_KEY_SUCCESS, this.params.authType),
    );
  }

  override componentDidMount(): void {
    this.begin();
  }

  /** The new key gets a name that none of the user's others has. */
  private async begin(): Promise<void> {
    const { authType, lockUser, keyTypeName } = this.params;
    const present = await readKeys(this, lockUser.lockUserId, this.isFinger ? 'finger' : 'card', {
      isOptional: true,
    });
    if (present) {
      await this.enrol(keys().createNewKeyInfo(authType, lockUser, present, keyTypeName));
    } else {
      this.tellInterruption();
    }
  }

  private async enrol(key: NewKeyInfo): Promise<void> {
    const ending = await this.enrolment.run(this.params.authType, key);
    if (this.hasEnded) {
      return;
    }
    if (!ending) {
      this.tellInterruption();
    } else if (ending.retCode === 0) {
      this.after(this.isFinger ? LAST_PICTURE : 0, () => this.showResult());
    } else {
      this.tellRefusal(ending, key);
    }
  }

  private showResult() {
    const { authType, keyTypeName } = this.params;
    this.pageView.replace('authKeyResult', { authType, keyTypeName });
  }

  private tellRefusal({ retCode, taskId }: Ending, key: NewKeyInfo) {
    const { authType, keyTypeName: name } = this.params;
    const hasBegun = taskId !== undefined;
    // A lock that doesn't even begin has no room for any key, or a fault.
    const isKnown = hasBegun || retCode === BleErrorCode.BLE_ERR_BIZ_KEY_FULL;
    switch (isKnown ? retCode : undefined) {
      case BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND:
        this.offerRetry(
          authType === SELECT_HUAWEI_PAY ? `未发现支持\n${name}的设备` : `未检测到${name}`,
          () => {
            if (authType === SELECT_HUAWEI_PAY && isAndroid()) {
              keys().openHuaweiWallet();
            }
            this.enrol(key);
          },
        );
        break;
      case BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS:
        this.tellEnd(`该${name}已存在`);
        break;
      case BleErrorCode.BLE_ERR_BIZ_KEY_FULL:
      case BleErrorCode.BLE_ERR_BIZ_FINGER_FULL:
        this.tellEnd(
          `${this.isFinger && hasBegun ? '当前门锁的指纹' : '钥匙'}数量已达到上限，无法继续添加。`,
        );
        break;
      default:
        this.pageView.showHUDMessage('添加失败');
        this.pageView.goBack();
    }
  }

  private tellInterruption() {
    this.offerRetry(`与门锁的连接中断，\n请重新添加${this.params.keyTypeName}。`, () =>
      this.begin(),
    );
  }

  private offerRetry(content: string, confirmBtnOnPress: () => void) {
    this.tell({
      content,
      canBtnTxt: '取消',
      canBtnOnPress: () => this.pageView.goBack(),
      confirmBtnTxt: '重试',
      confirmBtnOnPress,
    });
  }

  private tellEnd(content: string) {
    this.tell({ content, confirmBtnTxt: '确定', confirmBtnOnPress: () => this.pageView.goBack() });
  }

  private tell(options: WarnPopupOptions) {
    this.pageView.showWarnPopup({
      warnIcon: timeOutIcon,
      cancelable: false,
      ...options,
    });
  }
}
