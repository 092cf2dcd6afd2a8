import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { SetController } from '@orsel/lockchannel/SetController';
import { UserController } from '@orsel/lockchannel/UserController';
import { forgetLock } from '../forgetLock';
import { askBefore } from '../users/askBefore';
import { startFirmwareWork } from './firmware/startFirmwareWork';

const set = () => SetController.getInstance();

const TAPS = 5;
/** Milliseconds between two taps that belong together. */
const QUICK = 1500;

export class LMLockAboutPageStore extends ManagedLockStore {
  readonly name = 'LMLockAboutPageStore';
  private taps = 0;
  private lastTap = 0;

  /** Fitters know of it: several quick taps have the lock look for firmware. True for the last of them. */
  tapIcon(): boolean {
    const now = Date.now();
    this.taps = now - this.lastTap < QUICK ? this.taps + 1 : 1;
    this.lastTap = now;
    if (this.taps !== TAPS) {
      return false;
    }
    // The home screen of the management mode tells what the lock has found.
    this.request(set().sendUpdateCheck());
    return true;
  }

  readonly clearUsers = async (): Promise<void> => {
    const isMeant = await askBefore(
      this,
      '清除用户数据',
      '清除后仅能使用机械钥匙开锁，您需要重新添加管理密码及用户授权数据，请谨慎操作！',
      '立即清除',
    );
    if (!isMeant) {
      return;
    }
    const code = await this.ask(() => set().sendClearAuthData(), ble.BLE_P_CLEAR_AUTH_DATA_RET);
    if (code === 0) {
      this.pageView.showWarnPopup({ content: '用户数据清除成功', confirmBtnTxt: '确定' });
      // The other screens show who is left.
      this.request(UserController.getInstance().sendUserListFromLock());
      await forgetLock();
    } else if (code !== undefined) {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  };

  readonly restoreFirmware = async (): Promise<void> => {
    const isMeant = await askBefore(
      this,
      '恢复出厂固件',
      '恢复后管理密码及配置将恢复初始状态，但用户授权数据会保留，请谨慎操作！',
      '立即恢复',
    );
    if (isMeant) {
      await startFirmwareWork(this, 'restore');
    }
  };
}
