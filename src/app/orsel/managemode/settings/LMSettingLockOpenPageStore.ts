import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { Setting } from '@orsel/framework/Setting';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { UnlockModes } from '@orsel/lockchannel/dataBLE';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { runInAction } from 'mobx';
import { unlessDone } from './lockSetting';
import { whoIsLockedOut } from './whoIsLockedOut';

type Mode = Exclude<keyof UnlockModes, 'backPhoneEnable'>;

/** How the door may be opened. The lock gets all of that at once, so one change waits for the other. */
export class LMSettingLockOpenPageStore extends ManagedLockStore {
  readonly name = 'LMSettingLockOpenPageStore';
  private lastChange: Promise<unknown> = Promise.resolve();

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
    const keep = (on: boolean) => {
      if (this.lock) {
        this.lock[mode] = on;
      }
    };
    return new Setting<boolean>(this, {
      confirmed: { get: () => this.lock?.[mode], set: keep },
      objection: (on) => (on ? undefined : this.whyNotWithout(mode)),
      change: (on) => {
        const change = this.lastChange.then(async () => {
          const isTaken = await this.send({ [mode]: on });
          if (isTaken) {
            // The next change names this one too.
            runInAction(() => keep(on));
          }
          return isTaken;
        });
        this.lastChange = change;
        return change;
      },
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

  private async send(change: Partial<UnlockModes>): Promise<boolean> {
    const { lock } = this;
    if (!lock) {
      return false;
    }
    const { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable } = lock;
    const present = { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable };
    const code = await this.askToChange(
      () => managedSettings().sendUnlockMode({ ...present, ...change }),
      ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_RET,
      { isShown: true, done: (late) => unlessDone(late === 0) },
    );
    return code === 0;
  }
}
