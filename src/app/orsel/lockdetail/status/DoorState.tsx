import { Icon, type IconName } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import type { LockDetailPageStore } from '../LockDetailPageStore';
import { Door, type LockState } from '../LockState';
import { StatusSlot } from './StatusSlot';

const { OPENED, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

/** A mode is on until the lock has carried out the request to turn it off. */
const isOn = (state: number | undefined) => state === OPENED || state === CLOSING;

export const DoorState = observer(function DoorState({ store }: { store: LockDetailPageStore }) {
  const { deviceStatus } = store;
  const [textKey, icon, color] = doorAppearance(deviceStatus);
  return (
    <StatusSlot
      picture={<Icon name={icon} size={32} color={color} />}
      text={strings(textKey)}
      color={color}
    >
      {isOn(deviceStatus.s_alwaysOpen) && (
        <Text style={[textStyles.caption, styles.alwaysOpen]}>
          {strings('lockDetailPage.alwaysOpenTitle')}
        </Text>
      )}
    </StatusSlot>
  );
});

type DoorAppearance = readonly [
  Extract<StringKey, `lockDetailPage.lockStatus${string}`>,
  IconName,
  string,
];

function doorAppearance({ door, m_lock }: LockState): DoorAppearance {
  if (door === Door.NOT_CLOSED) {
    return ['lockDetailPage.lockStatusNotClosedTitle', 'doorOpen', COLOR.COLOR_F65757];
  }
  if (door === Door.UNLOCKED) {
    const icon = 'lockOpenVariantOutline';
    return ['lockDetailPage.lockStatusUnlockedTitle', icon, COLOR.COLOR_BLACK];
  }
  // In this mode, only administrators can open the door.
  if (isOn(m_lock)) {
    const icon = 'shieldLockOutline';
    return ['lockDetailPage.lockStatusReverseLockedTitle', icon, COLOR.COLOR_BLACK];
  }
  if (door === Door.LOCKED) {
    return ['lockDetailPage.lockStatusLockedTitle', 'lockOutline', COLOR.COLOR_BLACK];
  }
  return ['lockDetailPage.lockStatusUnknownTitle', 'helpCircleOutline', COLOR.COLOR_FFB700];
}

const styles = StyleSheet.create({ alwaysOpen: { color: COLOR.COLOR_F65757 } });
