import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { Setting } from '@orsel/framework/Setting';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { UnlockModes } from '@orsel/lockchannel/dataBLE';
import { orderThenRead } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { unlessDone } from './lockSetting';
import { whoIsLockedOut } from './validateUnlockModes';

type Mode = Exclude<keyof UnlockModes, 'backPhoneEnable'>;

const modesOf = (lock: UnlockModes): UnlockModes => {
  const { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable } = lock;
  return { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable };
};

/** How the door may be opened. */
export class LMSettingLockOpenPageStore extends ManagedLockStore {
  readonly name = 'LMSettingLockOpenPageStore';

  readonly modes = {
    openUserPwd: this.mode('openUserPwd'),
    fingerEnable: this.mode('fingerEnable'),
    cardEnable: this.mode('cardEnable'),
    phoneEnable: this.mode('phoneEnable'),
  };

  get opensToPhones(): boolean {
    const features = managedLock().featuresProfile ?? [];
    return features.some(({ Code }) => Code === 'BleUnlock');
  }

  private mode(mode: Mode): Setting<boolean> {
    return new Setting<boolean>(this, {
      confirmed: {
        get: () => this.lock?.[mode],
        set: (on) => {
          if (this.lock) {
            this.lock[mode] = on;
          }
        },
      },
      objection: (on) => (on ? undefined : this.whyNotWithout(mode)),
      change: (on) => this.change(mode, on),
    });
  }

  private whyNotWithout(mode: Mode): string | undefined {
    const works = {
      openUserPwd: this.staysOn('openUserPwd'),
      fingerEnable: this.staysOn('fingerEnable'),
      cardEnable: this.staysOn('cardEnable'),
      // A lock may say so although it has no way to do it.
      phoneEnable: this.opensToPhones && this.staysOn('phoneEnable'),
    };
    const users = managedLock().lockUsers ?? [];
    return whoIsLockedOut(works, { ...works, [mode]: false }, users);
  }

  /** The lock has confirmed it, and nobody has asked for anything else since. */
  private staysOn(mode: Mode): boolean {
    return (this.lock?.[mode] && this.modes[mode].value) ?? false;
  }

  /** The lock gets all of them at once: each order names what has come of the one before. */
  private async change(mode: Mode, on: boolean): Promise<boolean> {
    const { lock } = this;
    if (!lock || !this.isAtItsLock) {
      return false;
    }
    const order = orderThenRead(
      () => managedSettings().sendUnlockMode({ ...modesOf(this.lock ?? lock), [mode]: on }),
      ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_RET,
      managedLock().readLockInfo,
      () => (this.lock?.[mode] === on ? { data: 0 } : undefined),
    );
    const code = await this.answerOf(order, {
      isShown: true,
      done: (late) => unlessDone(late === 0),
    });
    return code === 0;
  }
}
