import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { SetController } from '@orsel/lockchannel/SetController';
import { actionBound, observable } from 'mobx';

const CHINA = 8;

export class LMSettingSelectTimeZonePageStore extends ManagedLockStore {
  readonly name = 'LMSettingSelectTimeZonePageStore';
  /** Whole hours east of UTC. */
  @observable accessor chosen = this.lock?.timeZone.timeZone ?? CHINA;

  @actionBound choose(zone: number): void {
    this.chosen = zone;
  }

  /** A lock changes its zone only together with the time, which it takes from the network. */
  readonly submit = async (): Promise<void> => {
    const { pageView } = this;
    if (!this.lock?.wifiEnable) {
      pageView.showHUDMessage('门锁未联网，请给门锁联网');
      return;
    }
    const answer = await this.ask(
      () => SetController.getInstance().sendNetUpdateTimeXone(this.chosen),
      ble.BLE_P_CMD_SNTP_RET,
    );
    if (answer?.retCode === 0) {
      pageView.showWarnPopup({
        content: '自动对时成功',
        confirmBtnTxt: '确定',
        confirmBtnOnPress: () => pageView.goBack(),
      });
    } else if (answer) {
      pageView.showHUDMessage('自动对时失败，请您手动设置系统时间');
    }
  };
}
