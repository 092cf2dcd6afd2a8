import type { Container } from '@orsel/devices/profiles/UIProfile';
import { observer } from 'mobx-react';
import type { LockDetailPageStore } from '../LockDetailPageStore';
import { getShowBatteryUI } from './getShowBatteryUI';
import { StatusPicture } from './StatusPicture';
import { StatusSlot } from './StatusSlot';

interface BatteryStateProps {
  store: LockDetailPageStore;
  /** An object for locks. Only sanitizers have a boolean here. */
  icons: Container['BatteryIcon'];
}

export const BatteryState = observer(function BatteryState({ store, icons }: BatteryStateProps) {
  const { batteryIcon, batteryValue, titleColor } = getShowBatteryUI(
    store.lockInfo,
    store.deviceStatus.batteryValue,
    typeof icons === 'object' ? icons : undefined,
  );
  return (
    <StatusSlot
      picture={<StatusPicture url={batteryIcon} />}
      text={batteryValue}
      color={titleColor}
    />
  );
});
