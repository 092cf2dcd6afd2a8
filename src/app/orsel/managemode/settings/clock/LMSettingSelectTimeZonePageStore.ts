import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { actionBound, observable } from 'mobx';
import { resultFormatter } from '../../resultFormatter';
import { networkJoin } from '../network/networkJoin';
import { timeZones } from './timeZones';

const CHINA_UTC_OFFSET = 8;
const DONE = '自动对时成功';
const FAILED = '自动对时失败，请您手动设置系统时间';

export class LMSettingSelectTimeZonePageStore extends ManagedLockStore {
  readonly name = 'LMSettingSelectTimeZonePageStore';
  /** Hours ahead of UTC. */
  @observable accessor chosen = this.lock?.timeZone.timeZone ?? CHINA_UTC_OFFSET;

  @actionBound choose(zone: number): void {
    this.chosen = zone;
  }

  /** Saves the time zone. The lock then fetches the time from the network, so the lock's Wi-Fi must be on. */
  @actionBound async submit(): Promise<void> {
    const { pageView } = this;
    if (!this.lock?.wifiEnable) {
      pageView.showHUDMessage('门锁未联网，请给门锁联网');
      return;
    }
    const { chosen } = this;
    const zone = timeZones.find(({ value }) => value === chosen)?.title ?? '';
    const previousZone = this.lock.timeZone.timeZone;
    const answer = await this.sendChange(
      () => managedSettings().sendNetUpdateTimeXone(chosen),
      ble.BLE_P_CMD_SNTP_RET,
      {
        // The lock may have to join its network first.
        timeoutMs: networkJoin.timeoutMs,
        messageIfUserLeft: resultFormatter(zone, DONE, FAILED),
        // If the answer is lost, the lock's time zone only proves the change if it was different before.
        recoverAnswer: () =>
          previousZone !== chosen && this.lock?.timeZone.timeZone === chosen
            ? { data: { retCode: 0 } }
            : undefined,
      },
    );
    if (answer?.retCode === 0) {
      showPopupAndGoBack(pageView, { content: DONE, confirmBtnTxt: inChinese.confirm });
    } else if (answer) {
      pageView.showHUDMessage(FAILED);
    }
  }
}
