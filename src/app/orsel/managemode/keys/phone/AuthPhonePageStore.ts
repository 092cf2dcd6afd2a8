import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import type { LockReactions } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { when } from 'mobx';
import { isManagedOnHotspot } from '../../isManagedOnHotspot';
import { WatchfulStore } from '../../MonitoredLockStore';
import { Enrolment } from '../enrolment/Enrolment';

export class AuthPhonePageStore extends WatchfulStore {
  readonly name = 'AuthPhonePageStore';
  private readonly enrolment = new Enrolment(this);

  constructor(
    private readonly lockUser: LockUserRecord,
    deviceProfile: DeviceProfile | undefined,
  ) {
    super(deviceProfile);
  }

  /** Over Bluetooth the phone's native part answers these. */
  protected override readonly lockMessages: LockReactions = {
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
    this.begin();
  }

  private async begin(): Promise<void> {
    const kind = ble.SELECT_AUTH_SELF_PHONE;
    const ending = await this.enrolment.run(
      kind,
      managedKeys().createNewKeyInfo(kind, this.lockUser),
    );
    if (this.hasEnded) {
      return;
    }
    const { pageView, deviceProfile } = this;
    if (!ending) {
      // Over Bluetooth a lost lock doesn't come back, as the user then reads. Behind other apps nobody looks for it.
      await when(() => this.appStateActive);
      await this.link.check();
      if (this.link.isAlive) {
        this.offerRetry();
      }
    } else if (ending.taskId !== undefined) {
      pageView.replace('authPhoneResult', { retCode: ending.retCode, deviceProfile });
    } else if (ending.retCode === BleErrorCode.BLE_ERR_BIZ_KEY_FULL) {
      this.tellFull();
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
      confirmBtnOnPress: () => this.begin(),
    });
  }

  private tellFull() {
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
