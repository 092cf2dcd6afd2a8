import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import { LockRefusal } from '@orsel/lockchannel/LockRequests';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { NewKeyInfo } from '@orsel/lockchannel/records/NewKeyInfo';
import { readKeys } from '../../users/lockRecords';
import { Enrolment, type EnrolmentResult } from './Enrolment';

const { SELECT_AUTH_FINGER, SELECT_HUAWEI_PAY } = ble;

const SUCCESS_DISPLAY_MS = 1000;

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
    // Sent even without a result, because the lock may have added the key.
    this.addCleanup(() =>
      AppEventBus.emit(EventType.EVENT_TYPE_ON_ADD_KEY_SUCCESS, this.params.authType),
    );
  }

  override componentDidMount(): void {
    this.readKeysAndEnrol();
  }

  /** Reads the user's keys first, because the new key needs a unique name. */
  private async readKeysAndEnrol(): Promise<void> {
    const { authType, lockUser, keyTypeName } = this.params;
    const request = readKeys(lockUser.lockUserId, this.isFinger ? 'finger' : 'card');
    const { data: existingKeys = [], failure } = await request;
    if (this.isUnmounted) {
      return;
    }
    // Some locks refuse the request if the user has no keys.
    if (!failure || failure instanceof LockRefusal) {
      await this.enrol(
        managedKeys().createNewKeyInfo(authType, lockUser, existingKeys, keyTypeName),
      );
    } else {
      this.showInterruption();
    }
  }

  private async enrol(key: NewKeyInfo): Promise<void> {
    const result = await this.enrolment.run(this.params.authType, key);
    if (this.isUnmounted) {
      return;
    }
    if (!result) {
      this.showInterruption();
    } else if (result.retCode === 0) {
      this.runAfter(this.isFinger ? SUCCESS_DISPLAY_MS : 0, () => this.showResult());
    } else {
      this.showEnrolmentError(result, key);
    }
  }

  private showResult() {
    const { authType, keyTypeName } = this.params;
    this.pageView.replace('authKeyResult', { authType, keyTypeName });
  }

  private showEnrolmentError({ retCode, taskId }: EnrolmentResult, key: NewKeyInfo) {
    const { authType, keyTypeName: name } = this.params;
    const hasStarted = taskId !== undefined;
    // If the lock has refused to start, BLE_ERR_BIZ_KEY_FULL is the only code with a clear meaning.
    const isKnownError = hasStarted || retCode === BleErrorCode.BLE_ERR_BIZ_KEY_FULL;
    switch (isKnownError ? retCode : undefined) {
      case BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND:
        this.offerRetry(
          authType === SELECT_HUAWEI_PAY ? `未发现支持\n${name}的设备` : `未检测到${name}`,
          () => {
            if (authType === SELECT_HUAWEI_PAY && isAndroid()) {
              managedKeys().openHuaweiWallet();
            }
            this.enrol(key);
          },
        );
        break;
      case BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS:
        this.showErrorAndLeave(`该${name}已存在`);
        break;
      case BleErrorCode.BLE_ERR_BIZ_KEY_FULL:
      case BleErrorCode.BLE_ERR_BIZ_FINGER_FULL:
        this.showErrorAndLeave(
          `${this.isFinger && hasStarted ? '当前门锁的指纹' : '钥匙'}数量已达到上限，无法继续添加。`,
        );
        break;
      default:
        this.pageView.showHUDMessage('添加失败');
        this.pageView.goBack();
    }
  }

  private showInterruption() {
    this.offerRetry(`与门锁的连接中断，\n请重新添加${this.params.keyTypeName}。`, () =>
      this.readKeysAndEnrol(),
    );
  }

  private async offerRetry(content: string, retry: () => unknown) {
    const isConfirmed = await confirm(this.pageView, {
      warnIcon: timeOutIcon,
      content,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '重试',
    });
    if (isConfirmed) {
      retry();
    } else {
      this.pageView.goBack();
    }
  }

  private showErrorAndLeave(content: string) {
    const popup = { warnIcon: timeOutIcon, content, confirmBtnTxt: inChinese.confirm };
    showPopupAndGoBack(this.pageView, popup);
  }
}
