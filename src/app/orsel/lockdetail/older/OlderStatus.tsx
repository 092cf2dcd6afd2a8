import type { Container } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import { Door } from '../LockState';
import { BleUnlockButton } from '../status/BleUnlockButton';
import { getShowBatteryUI } from '../status/getShowBatteryUI';
import { OnlineState } from '../status/OnlineState';
import { StatusCard } from '../status/StatusCard';
import { StatusPicture } from '../status/StatusPicture';
import { StatusSlot } from '../status/StatusSlot';
import type { LockDeviceDetailPageStore } from './LockDeviceDetailPageStore';

interface OlderStatusProps {
  store: LockDeviceDetailPageStore;
  container: Container;
}

/** Connection and battery. The profile defines what is between them: a button, the door's state or a logo. */
export function OlderStatus({ store, container }: OlderStatusProps) {
  const { OnlineIcon, BleUnlockIcon, LockStateIcon, BrandLogo } = container;
  if (!OnlineIcon) {
    // Without `OnlineIcon`, there is no status row, only the picture of the button or the logo.
    const picture = BleUnlockIcon ?? (LockStateIcon ? undefined : BrandLogo);
    return <View style={styles.singleItem}>{picture && <StatusPicture url={picture} />}</View>;
  }
  return (
    <StatusCard
      slots={[
        <OnlineState key="online" store={store} icons={OnlineIcon} />,
        <MiddleItem key="middle" store={store} container={container} />,
        <Battery key="battery" store={store} container={container} />,
      ]}
    />
  );
}

function MiddleItem({ store, container }: OlderStatusProps) {
  const { BleUnlockIcon, LockStateIcon, BrandLogo } = container;
  if (BleUnlockIcon) {
    return <BleUnlockButton store={store} icon={BleUnlockIcon} />;
  }
  if (!LockStateIcon) {
    return BrandLogo && <StatusPicture url={BrandLogo} />;
  }
  const [url, text, color] = doorAppearance(store.lockInfo.door, LockStateIcon);
  return <StatusSlot picture={<StatusPicture url={url} />} text={text} color={color} />;
}

function doorAppearance(
  door: number,
  { Open, Close, Unusual }: NonNullable<Container['LockStateIcon']>,
) {
  switch (door) {
    case Door.NOT_CLOSED:
      return [Open, '门未关好', COLOR.COLOR_F65757] as const;
    case Door.LOCKED:
      return [Close, '已上锁', COLOR.COLOR_0BC099] as const;
    default:
      return [Unusual, '未知', COLOR.COLOR_FFB700] as const;
  }
}

function Battery({ store, container: { BatteryIcon } }: OlderStatusProps) {
  // The type also allows a boolean, which only sanitizers use.
  if (typeof BatteryIcon !== 'object') {
    return null;
  }
  const { batteryValue: value } = store.lockInfo;
  // This older screen ignores the display rules in the lock's features profile.
  const { batteryIcon } = getShowBatteryUI({ featuresProfile: null }, value, BatteryIcon);
  return (
    <StatusSlot picture={<StatusPicture url={batteryIcon} />} text={value ? `${value}%` : '未知'} />
  );
}

const styles = StyleSheet.create({ singleItem: { width: '100%', alignItems: 'center' } });
