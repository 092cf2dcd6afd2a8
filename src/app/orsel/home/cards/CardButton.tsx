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
  homeCard: HomeCard;
  actions: CardActions;
}

/** The feature that is one press away, or what must be done before anything else. */
export function CardButton({ card, homeCard, actions }: CardButtonProps) {
  const feature = quickFeatureOf(homeCard);
  if (!feature) {
    return null;
  }
  if (hasLegacyBinding(card) || needsRebinding(card)) {
    return (
      <Touchable
        label={strings('cardHomePage.deviceUpgradeComplete')}
        onPress={() => actions.explainLegacyBinding(card)}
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
      style={[styles.button, !isUsable(card) && styles.closed]}
    >
      <View style={[styles.icon, !isUsable(card) && styles.pale]}>
        <PictureOrIcon url={feature.icon} icon="chevronRight" iconSize={24} />
      </View>
    </Touchable>
  );
}

/** For features that the device's own screen has no name for. */
const usualNames: Readonly<Record<string, StringKey | undefined>> = {
  BleUnlock: 'lockDynamicPage.unlockMethodPhoneBluetoothTitle',
  RemoteVideo: 'lockDynamicPage.realtimeMonitoringTitle',
};

/** As that screen calls it, on a tile or on a button. */
function featureName({ uiProfile }: CardDeviceInfoModel, code: string): string {
  const containers = uiProfile?.DeviceDetail ?? [];
  const named = [...containers, ...containers.flatMap(({ Functions }) => Functions ?? [])];
  const names = named
    .filter((one) => one.Code === code)
    .map((one) => getLocalizedField(one, 'Desc'));
  const usual = usualNames[code];
  return names.find(Boolean) || (usual ? strings(usual) : code);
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
  closed: { backgroundColor: COLOR.COLOR_F5F5F5, boxShadow: 'none' },
  icon: { width: 24, height: 24 },
  pale: { opacity: 0.35 },
});
