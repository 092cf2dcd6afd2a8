import { CacheImage } from '@components/CacheImage';
import { locks } from '@orsel/foundation/constants/locks';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ContainerProps } from '../ContainerProps';
import { BatteryState } from './BatteryState';
import { BleUnlockButton } from './BleUnlockButton';
import { DoorState } from './DoorState';
import { OnlineState } from './OnlineState';
import { PowerState } from './PowerState';
import { StatusCard } from './StatusCard';

const { UNKNOWN } = locks.LOCK_POWER_MODE;

/** The lock's state, and the button that unlocks it over Bluetooth. */
export function DeviceStatusContainer(props: ContainerProps) {
  const slots = slotsOf(props);
  const [firstSlot] = slots;
  return firstSlot?.key === 'brand' && slots.length === 1 ? (
    <View style={styles.brandAlone}>{firstSlot}</View>
  ) : (
    <StatusCard slots={slots} />
  );
}

/** Returns the items of the profile, most important first, because `StatusCard` shows only three. */
function slotsOf({ store, container }: ContainerProps): ReactElement[] {
  const { OnlineIcon, BleUnlockIcon, BrandLogo, LockStateIcon, BatteryIcon } = container;
  const { supportBackupBattery, extData } = store.lockInfo;
  const hasBackup = supportBackupBattery && (extData.powerMode ?? UNKNOWN) !== UNKNOWN;
  const battery = hasBackup ? (
    <PowerState key="power" store={store} container={container} />
  ) : (
    <BatteryState key="battery" store={store} icons={BatteryIcon} />
  );
  const brand = (
    <CacheImage key="brand" source={{ uri: BrandLogo }} resizeMode="contain" style={styles.brand} />
  );
  return [
    OnlineIcon && <OnlineState key="online" store={store} icons={OnlineIcon} />,
    BleUnlockIcon && <BleUnlockButton key="ble" store={store} icon={BleUnlockIcon} />,
    BrandLogo && brand,
    LockStateIcon && <DoorState key="door" store={store} />,
    BatteryIcon && battery,
  ].filter((slot) => typeof slot === 'object');
}

const styles = StyleSheet.create({
  brand: { width: 88, height: 32 },
  brandAlone: { width: '100%', alignItems: 'center' },
});
