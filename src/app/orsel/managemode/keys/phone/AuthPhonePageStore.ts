import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import type { LockMessageHandlers } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { when } from 'mobx';
import { isManagedOnHotspot } from '../../isManagedOnHotspot';
import { ManagementSessionStore } from '../../ManagementSessionStore';
import { Enrolment } from '../enrolment/Enrolment';

/** Registers this phone as a key of the lock. */
export class AuthPhonePageStore extends ManagementSessionStore {
  readonly name = 'AuthPhonePageStore';
  private readonly enrolment = new Enrolment(this);

  constructor(
    private readonly lockUser: LockUserRecord,
    deviceProfile: DeviceProfile | undefined,
  ) {
    super(deviceProfile);
  }

  /** The lock's requests for this phone's key. Over Bluetooth, the native module answers them. */
  protected override readonly lockMessageHandlers: LockMessageHandlers = {
    [ble.BLE_CMD_USER_KEY_ID_REQ]: () => {
      if (isManagedOnHotspot()) {
        this.request(managedKeys().sendAuthKeyId());
      }
    },
    [ble.BLE_CMD_REQ_GET_CERT_REQ]: (request) => {
      if (isManagedOnHotspot()) {
        this.request(managedKeys().sendAuthKeyData(request));
      }
    },
  };

  override componentDidMount(): void {
    this.startEnrolment();
  }

  private async startEnrolment(): Promise<void> {
    const kind = ble.SELECT_AUTH_SELF_PHONE;
    const result = await this.enrolment.run(
      kind,
      managedKeys().createNewKeyInfo(kind, this.lockUser),
    );
    if (this.isUnmounted) {
      return;
    }
    const { pageView, deviceProfile } = this;
    if (!result) {
      // `check` does nothing while the app is inactive. If the connection is lost, `check` shows a popup.
      await when(() => this.appStateActive);
      await this.connection.check();
      if (this.connection.isAlive) {
        this.offerRetry();
      }
    } else if (result.taskId !== undefined) {
      // With a task ID, the lock has started the task. Otherwise, it has refused to start.
      pageView.replace('authPhoneResult', { retCode: result.retCode, deviceProfile });
    } else if (result.retCode === BleErrorCode.BLE_ERR_BIZ_KEY_FULL) {
      this.showKeyLimit();
    } else {
      pageView.showHUDMessage('添加失败');
      this.exitManage();
    }
  }

  private offerRetry() {
    this.pageView.showWarnPopup({
      content: '与门锁的连接中断，门锁未添加。',
      cancelable: false,
      canBtnTxt: inChinese.cancel,
      canBtnOnPress: () => this.exitManage(),
      confirmBtnTxt: '重试',
      confirmBtnOnPress: () => this.startEnrolment(),
    });
  }

  private showKeyLimit() {
    const { pageView, deviceProfile } = this;
    pageView.showWarnPopup({
      content: '钥匙数量已达到上限，\n是否进入管理模式？',
      cancelable: false,
      canBtnTxt: '否',
      canBtnOnPress: () => this.exitManage(),
      confirmBtnTxt: '是',
      confirmBtnOnPress: () => pageView.replace('cardManageHomePage', { deviceProfile }),
    });
  }
}
