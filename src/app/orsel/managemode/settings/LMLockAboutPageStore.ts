import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { strings } from '@orsel/i18n/strings';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { actionBound, observable } from 'mobx';
import { showInfoPopup } from '../showInfoPopup';
import { confirmDangerousAction } from '../users/confirmDangerousAction';
import { readUsers } from '../users/lockRecords';
import { startFirmwareAction } from './firmware/startFirmwareAction';

const REQUIRED_TAPS = 5;
const MAX_TAP_INTERVAL_MS = 1500;

export class LMLockAboutPageStore extends ManagedLockStore {
  readonly name = 'LMLockAboutPageStore';
  @observable accessor isCloudIconVisible = false;
  private taps = 0;
  private lastTap = 0;

  /** Hidden function for technicians: after several quick taps, the lock checks for new firmware. */
  @actionBound tapIcon(): void {
    const now = Date.now();
    this.taps = now - this.lastTap < MAX_TAP_INTERVAL_MS ? this.taps + 1 : 1;
    this.lastTap = now;
    if (this.taps === REQUIRED_TAPS) {
      this.isCloudIconVisible = true;
      // The home screen of management mode shows the result.
      this.request(managedSettings().sendUpdateCheck());
    }
  }

  @actionBound async clearUsers(): Promise<void> {
    const isConfirmed = await confirmDangerousAction(
      this,
      '清除用户数据',
      '清除后仅能使用机械钥匙开锁，您需要重新添加管理密码及用户授权数据，请谨慎操作！',
      '立即清除',
    );
    if (!isConfirmed) {
      return;
    }
    const clearing = sendLockCommandAndRefresh(
      () => managedSettings().sendClearAuthData(),
      ble.BLE_P_CLEAR_AUTH_DATA_RET,
      readUsers,
    );
    const successText = '用户数据清除成功';
    const code = await this.waitForAnswer(clearing, {
      messageIfUserLeft: (answer) => (answer === 0 ? successText : '用户数据清除失败'),
    });
    if (code === 0) {
      showInfoPopup(this.pageView, successText);
    } else if (code !== undefined) {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }

  @actionBound async restoreFirmware(): Promise<void> {
    const isConfirmed = await confirmDangerousAction(
      this,
      '恢复出厂固件',
      '恢复后管理密码及配置将恢复初始状态，但用户授权数据会保留，请谨慎操作！',
      '立即恢复',
    );
    if (isConfirmed) {
      await startFirmwareAction(this, 'restore');
    }
  }
}
