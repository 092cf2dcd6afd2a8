import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { Setting } from '@orsel/framework/Setting';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { UnlockModes } from '@orsel/lockchannel/dataBLE';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { failureMessageUnless } from './lockSetting';
import { validateUnlockModes } from './validateUnlockModes';

/** `backPhoneEnable` has no switch. Each command sends it back unchanged. */
type Mode = Exclude<keyof UnlockModes, 'backPhoneEnable'>;

const pickUnlockModes = (lock: UnlockModes): UnlockModes => {
  const { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable } = lock;
  return { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable };
};

export class LMSettingLockOpenPageStore extends ManagedLockStore {
  readonly name = 'LMSettingLockOpenPageStore';

  readonly modes = {
    openUserPwd: this.createSetting('openUserPwd'),
    fingerEnable: this.createSetting('fingerEnable'),
    cardEnable: this.createSetting('cardEnable'),
    phoneEnable: this.createSetting('phoneEnable'),
  };

  get canUnlockByPhone(): boolean {
    const features = managedLock().featuresProfile ?? [];
    return features.some(({ Code }) => Code === 'BleUnlock');
  }

  private createSetting(mode: Mode): Setting<boolean> {
    return new Setting<boolean>(this, {
      confirmed: {
        get: () => this.lock?.[mode],
        set: (on) => {
          if (this.lock) {
            this.lock[mode] = on;
          }
        },
      },
      validate: (on) => (on ? undefined : this.validateDisabling(mode)),
      change: (on) => this.change(mode, on),
    });
  }

  private validateDisabling(mode: Mode): string | undefined {
    const currentModes = {
      openUserPwd: this.isEnabled('openUserPwd'),
      fingerEnable: this.isEnabled('fingerEnable'),
      cardEnable: this.isEnabled('cardEnable'),
      // Locks without phone unlocking may still report this mode as enabled.
      phoneEnable: this.canUnlockByPhone && this.isEnabled('phoneEnable'),
    };
    const users = managedLock().lockUsers ?? [];
    return validateUnlockModes(currentModes, { ...currentModes, [mode]: false }, users);
  }

  /** True if the mode is enabled on the lock and no pending change disables it. */
  private isEnabled(mode: Mode): boolean {
    return (this.lock?.[mode] && this.modes[mode].value) ?? false;
  }

  private async change(mode: Mode, on: boolean): Promise<boolean> {
    const { lock } = this;
    if (!lock || !this.isSameLock) {
      return false;
    }
    const request = sendLockCommandAndRefresh(
      // Each command overwrites all modes, so they are read just before sending.
      () => managedSettings().sendUnlockMode({ ...pickUnlockModes(this.lock ?? lock), [mode]: on }),
      ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_RET,
      managedLock().readLockInfo,
      // If the answer is lost, the new configuration proves the change.
      () => (this.lock?.[mode] === on ? { data: 0 } : undefined),
    );
    const code = await this.waitForAnswer(request, {
      hasOwnIndicator: true,
      messageIfUserLeft: (answer) => failureMessageUnless(answer === 0),
    });
    return code === 0;
  }
}
