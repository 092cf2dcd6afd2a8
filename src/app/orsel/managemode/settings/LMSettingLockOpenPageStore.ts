import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { Setting } from '@orsel/framework/Setting';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { UnlockModes } from '@orsel/lockchannel/dataBLE';
import { sendLockCommandAndRead } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { failureMessage } from './lockSetting';
import { validateUnlockModes } from './validateUnlockModes';

type Mode = Exclude<keyof UnlockModes, 'backPhoneEnable'>;

const pickUnlockModes = (lock: UnlockModes): UnlockModes => {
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

  get canUnlockByPhone(): boolean {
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
      validate: (on) => (on ? undefined : this.disablingError(mode)),
      change: (on) => this.change(mode, on),
    });
  }

  private disablingError(mode: Mode): string | undefined {
    const works = {
      openUserPwd: this.isConfirmedOn('openUserPwd'),
      fingerEnable: this.isConfirmedOn('fingerEnable'),
      cardEnable: this.isConfirmedOn('cardEnable'),
      // A lock may say so although it has no way to do it.
      phoneEnable: this.canUnlockByPhone && this.isConfirmedOn('phoneEnable'),
    };
    const users = managedLock().lockUsers ?? [];
    return validateUnlockModes(works, { ...works, [mode]: false }, users);
  }

  /** The lock has confirmed it, and nobody has asked for anything else since. */
  private isConfirmedOn(mode: Mode): boolean {
    return (this.lock?.[mode] && this.modes[mode].value) ?? false;
  }

  /** The lock gets all of them at once: each order names what has come of the one before. */
  private async change(mode: Mode, on: boolean): Promise<boolean> {
    const { lock } = this;
    if (!lock || !this.isSameLock) {
      return false;
    }
    const order = sendLockCommandAndRead(
      () => managedSettings().sendUnlockMode({ ...pickUnlockModes(this.lock ?? lock), [mode]: on }),
      ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_RET,
      managedLock().readLockInfo,
      () => (this.lock?.[mode] === on ? { data: 0 } : undefined),
    );
    const code = await this.waitForAnswer(order, {
      hasOwnIndicator: true,
      messageIfUserLeft: (late) => failureMessage(late === 0),
    });
    return code === 0;
  }
}
