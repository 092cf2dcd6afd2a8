import { dateFormat } from '@orsel/foundation/utils/dateFormat';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { sendLockCommandAndRead } from '@orsel/lockchannel/lockCommands';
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

const MINUTE = 60_000;

/** The day that a lock shows whose clock nobody has set. */
const MIN_DATE = new Date(2019, 0, 1);

export class LMSettingDatePageStore extends ManagedLockStore {
  readonly name = 'LMSettingDatePageStore';
  readonly clock = new LockClock(this);

  /** Nothing for a zone that the list doesn't have. */
  get zone(): string | undefined {
    return timeZones.find(({ value }) => value === this.lock?.timeZone.timeZone)?.title;
  }

  /** The lock takes its time from the network, unless it has said that it doesn't reach that. */
  get isAutomatic(): boolean {
    const { networkState = NetworkState.CONNECTED } = managedLock();
    return (this.lock?.wifiEnable ?? false) && networkState === NetworkState.CONNECTED;
  }

  @actionBound chooseDay(): void {
    const shown = this.shownTime;
    this.pageView.showCalendarPopup({
      defaultSelectDate: shown,
      minDate: MIN_DATE,
      ...buttons,
      onSelect: (day) => {
        // The time of day goes on while the user looks for the day.
        const date = this.shownTime;
        date.setFullYear(day.getFullYear(), day.getMonth(), day.getDate());
        this.set(date);
      },
    });
  }

  @actionBound async chooseTime(): Promise<void> {
    const shown = this.shownTime;
    const chosen = await showWheelPicker(this.pageView, {
      title: '时间设置',
      wheels: [hours, minutes],
      accessibilityLabels: ['时', '分'],
      selected: [shown.getHours(), shown.getMinutes()],
      ...buttons,
    });
    if (chosen) {
      const [hour = 0, minute = 0] = chosen;
      const date = this.shownTime;
      date.setHours(hour, minute, 0, 0);
      await this.set(date);
    }
  }

  private get shownTime(): Date {
    return new Date(this.lock?.timeZone.timeStamp ?? Date.now());
  }

  private async set(date: Date): Promise<void> {
    const { lock } = this;
    if (!lock) {
      return;
    }
    const chosen = Date.now();
    // An earlier change may have to end first.
    const present = () => date.getTime() + Date.now() - chosen;
    const name = dateFormat(date, 'yyyy年MM月dd日 hh:mm');
    const order = sendLockCommandAndRead(
      () => managedSettings().sendUpdateLockLocalTime(lock.timeZone.timeZone, present()),
      ble.BLE_P_CMD_CLOCK_WRITE_RET,
      managedLock().readLockInfo,
      () => (Math.abs(this.shownTime.getTime() - present()) < MINUTE ? { data: 0 } : undefined),
    );
    const code = await this.waitForAnswer(order, {
      messageIfUserLeft: resultFormatter(name, '已设为门锁时间', '设置失败'),
    });
    if (code !== undefined && code !== 0) {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }
}
