import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import type { HomeCard } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';
import {
  deviceDisplayName,
  hasLegacyBinding,
  isUsable,
  needsRebinding,
  quickFeatureOf,
} from '../store/cardRules';
import type { CardActions } from './CardActions';
import { PictureOrIcon } from './PictureOrIcon';

interface CardButtonProps {
  card: CardDeviceInfoModel;
  layout: HomeCard;
  actions: CardActions;
}

/** Opens the device's quick feature, or explains that the lock must be added again. */
export function CardButton({ card, layout, actions }: CardButtonProps) {
  const feature = quickFeatureOf(layout);
  if (!feature) {
    return null;
  }
  if (hasLegacyBinding(card) || needsRebinding(card)) {
    return (
      <Touchable
        // In the texts, adding the lock again is called a "binding upgrade".
        label={strings('cardHomePage.deviceUpgradeComplete')}
        onPress={() => actions.explainRebinding(card)}
        style={styles.button}
      >
        <Icon name="alert" color={COLOR.COLOR_FFB700} />
      </Touchable>
    );
  }
  return (
    <Touchable
      label={`${featureName(card, feature.code)}, ${deviceDisplayName(card)}`}
      disabled={!isUsable(card)}
      onPress={() => actions.openQuickFeature(card)}
      style={[styles.button, !isUsable(card) && styles.disabled]}
    >
      <View style={[styles.icon, !isUsable(card) && styles.faded]}>
        <PictureOrIcon url={feature.icon} icon="chevronRight" iconSize={24} />
      </View>
    </Touchable>
  );
}

const defaultNames: Readonly<Record<string, StringKey | undefined>> = {
  BleUnlock: 'lockDynamicPage.unlockMethodPhoneBluetoothTitle',
  RemoteVideo: 'lockDynamicPage.realtimeMonitoringTitle',
};

/** Returns the name that the device's own screen shows on the feature's tile or button. */
function featureName({ uiProfile }: CardDeviceInfoModel, code: string): string {
  const containers = uiProfile?.DeviceDetail ?? [];
  const elements = [...containers, ...containers.flatMap(({ Functions }) => Functions ?? [])];
  const names = elements
    .filter((element) => element.Code === code)
    .map((element) => getLocalizedField(element, 'Desc'));
  const defaultName = defaultNames[code];
  return names.find(Boolean) || (defaultName ? strings(defaultName) : code);
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    right: 10,
    bottom: 10,
    width: 44,
    height: 44,
    borderRadius: 22,
    backgroundColor: COLOR.COLOR_WHITE,
    boxShadow: '0 2px 10px rgba(37, 54, 120, 0.18)',
  },
  disabled: { backgroundColor: COLOR.COLOR_F5F5F5, boxShadow: 'none' },
  icon: { width: 24, height: 24 },
  faded: { opacity: 0.35 },
});
