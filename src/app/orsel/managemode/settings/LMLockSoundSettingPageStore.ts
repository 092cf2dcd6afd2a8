import type { FeatureCode } from '@orsel/devices/profiles/FeaturesProfile';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { Setting } from '@orsel/framework/Setting';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { lockSwitch, setParameter } from './lockSetting';

const { LOW, MEDIUM, HIGH } = ble.LOCK_SYS_VOLUME;

export const volumes = [
  { value: LOW, title: '低' },
  { value: MEDIUM, title: '中' },
  { value: HIGH, title: '高' },
] as const;

export class LMLockSoundSettingPageStore extends ManagedLockStore {
  readonly name = 'LMLockSoundSettingPageStore';

  readonly sound = lockSwitch(this, ble.BLE_P_ACTION_PARAM_ID_SOUND_ENABLED, 'openSound');
  readonly closeCheck = lockSwitch(this, ble.BLE_P_ACTION_PARAM_ID_CLOSE_CHECK, 'closeCheck');
  readonly volume = new Setting<number>(this, {
    confirmed: {
      get: () =>
        this.lock && (volumes.find(({ value }) => value === this.lock?.sysVolume)?.value ?? LOW),
      set: (value) => {
        if (this.lock) {
          this.lock.sysVolume = value;
        }
      },
    },
    change: (sysVolume) =>
      setParameter(this, ble.BLE_P_ACTION_PARAM_ID_CONFIG_VOLUME, { sysVolume }),
  });

  hasFeature(feature: FeatureCode): boolean {
    const features = managedLock().featuresProfile ?? [];
    return features.some(({ Code }) => Code === feature);
  }
}
