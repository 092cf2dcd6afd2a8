import { dateFormat } from '@orsel/foundation/utils/dateFormat';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { actionBound } from 'mobx';
import { NetworkState } from '../../home/NetworkState';
import { LockClock } from '../../LockClock';
import { resultFormatter } from '../../resultFormatter';
import { timeZones } from './timeZones';

const twoDigitNumbers = (count: number) =>
  Array.from({ length: count }, (_, number) => twoDigits(number));
const hours = twoDigitNumbers(24);
const minutes = twoDigitNumbers(60);

const buttons = { cancelText: inChinese.cancel, confirmText: inChinese.confirm };

const MINUTE_MS = 60_000;

/** The app also shows this year for clocks that were never set. */
const MIN_DATE = new Date(2019, 0, 1);

export class LMSettingDatePageStore extends ManagedLockStore {
  readonly name = 'LMSettingDatePageStore';
  readonly clock = new LockClock(this);

  get zone(): string | undefined {
    return timeZones.find(({ value }) => value === this.lock?.timeZone.timeZone)?.title;
  }

  /** True if the lock gets its time from the network. */
  get isAutomatic(): boolean {
    const { networkState = NetworkState.CONNECTED } = managedLock();
    return (this.lock?.wifiEnable ?? false) && networkState === NetworkState.CONNECTED;
  }

  @actionBound chooseDay(): void {
    const currentTime = this.lockTime;
    this.pageView.showCalendarPopup({
      defaultSelectDate: currentTime,
      minDate: MIN_DATE,
      ...buttons,
      onSelect: (day) => {
        // Reads the time again, because it has advanced while the user was choosing the date.
        const date = this.lockTime;
        date.setFullYear(day.getFullYear(), day.getMonth(), day.getDate());
        this.setTime(date);
      },
    });
  }

  @actionBound async chooseTime(): Promise<void> {
    const currentTime = this.lockTime;
    const chosen = await showWheelPicker(this.pageView, {
      title: '时间设置',
      wheels: [hours, minutes],
      accessibilityLabels: ['时', '分'],
      selected: [currentTime.getHours(), currentTime.getMinutes()],
      ...buttons,
    });
    if (chosen) {
      const [hour = 0, minute = 0] = chosen;
      const date = this.lockTime;
      date.setHours(hour, minute, 0, 0);
      await this.setTime(date);
    }
  }

  /** `getHours()` returns the hour at the lock, even if the phone is in another time zone. */
  private get lockTime(): Date {
    return new Date(this.lock?.timeZone.timeStamp ?? Date.now());
  }

  private async setTime(date: Date): Promise<void> {
    const { lock } = this;
    if (!lock) {
      return;
    }
    const chosenAt = Date.now();
    // The command may have to wait for an earlier one. Meanwhile, the chosen time advances.
    const adjustedTime = () => date.getTime() + Date.now() - chosenAt;
    const timeText = dateFormat(date, 'yyyy年MM月dd日 hh:mm');
    const request = sendLockCommandAndRefresh(
      () => managedSettings().sendUpdateLockLocalTime(lock.timeZone.timeZone, adjustedTime()),
      ble.BLE_P_CMD_CLOCK_WRITE_RET,
      managedLock().readLockInfo,
      // If the answer is lost, the lock's clock proves the change.
      () =>
        Math.abs(this.lockTime.getTime() - adjustedTime()) < MINUTE_MS ? { data: 0 } : undefined,
    );
    const code = await this.waitForAnswer(request, {
      messageIfUserLeft: resultFormatter(timeText, '已设为门锁时间', '设置失败'),
    });
    if (code !== undefined && code !== 0) {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }
}
