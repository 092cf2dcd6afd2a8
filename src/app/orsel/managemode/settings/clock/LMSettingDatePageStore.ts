import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { SetController } from '@orsel/lockchannel/SetController';
import { runInAction } from 'mobx';
import { LockClock } from '../../LockClock';
import { timeZones } from './timeZones';

const upTo = (count: number) => Array.from({ length: count }, (_, number) => twoDigits(number));
const hours = upTo(24);
const minutes = upTo(60);

const buttons = { cancelText: '取消', confirmText: '确定' };

/** The day that a lock shows whose clock nobody has set. */
const FIRST_DAY = new Date(2019, 0, 1);

export class LMSettingDatePageStore extends ManagedLockStore {
  readonly name = 'LMSettingDatePageStore';
  readonly clock = new LockClock(this);

  /** Nothing for a zone that the list doesn't have. */
  get zone(): string | undefined {
    return timeZones.find(({ value }) => value === this.lock?.timeZone.timeZone)?.title;
  }

  /** The lock takes its time from the network. */
  get isAutomatic(): boolean {
    return this.lock?.wifiEnable ?? false;
  }

  readonly chooseDay = (): void => {
    const shown = this.shownTime;
    this.pageView.showCalendarPopup({
      defaultSelectDate: shown,
      minDate: FIRST_DAY,
      ...buttons,
      onSelect: (day) => {
        // The time of day goes on while the user looks for the day.
        const date = this.shownTime;
        date.setFullYear(day.getFullYear(), day.getMonth(), day.getDate());
        this.set(date);
      },
    });
  };

  readonly chooseTime = async (): Promise<void> => {
    const shown = this.shownTime;
    const chosen = await showWheelPicker(this.pageView, {
      title: '时间设置',
      wheels: [hours, minutes],
      selected: [shown.getHours(), shown.getMinutes()],
      ...buttons,
    });
    if (chosen) {
      const [hour = 0, minute = 0] = chosen;
      const date = this.shownTime;
      date.setHours(hour, minute, 0, 0);
      await this.set(date);
    }
  };

  private get shownTime(): Date {
    return new Date(this.lock?.timeZone.timeStamp ?? Date.now());
  }

  private async set(date: Date): Promise<void> {
    const { lock } = this;
    if (!lock) {
      return;
    }
    const sent = Date.now();
    const code = await this.askToChange(
      () =>
        SetController.getInstance().sendUpdateLockLocalTime(lock.timeZone.timeZone, date.getTime()),
      ble.BLE_P_CMD_CLOCK_WRITE_RET,
    );
    if (code === 0) {
      runInAction(() => {
        lock.timeZone.timeStamp = date.getTime() + Date.now() - sent;
      });
    } else if (code !== undefined) {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }
}
