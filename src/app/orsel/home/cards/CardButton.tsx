import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';
import type { CardDeviceInfoModel } from '../devices/CardDeviceInfoModel';
import { localised } from '../devices/profiles/localised';
import type { HomeCard } from '../devices/profiles/UIProfile';
import { isBoundTheOldWay, isOpen, mustBeAddedAgain, quickFeatureOf } from '../store/cardRules';
import type { CardActions } from './CardActions';
import { PictureOrIcon } from './PictureOrIcon';

interface CardButtonProps {
  card: CardDeviceInfoModel;
  look: HomeCard;
  actions: CardActions;
}

/** The feature that is one press away, or what must be done before anything else. */
export function CardButton({ card, look, actions }: CardButtonProps) {
  const feature = quickFeatureOf(look);
  if (!feature) {
    return null;
  }
  if (isBoundTheOldWay(card) || mustBeAddedAgain(card)) {
    return (
      <Touchable
        label={strings('cardHomePage.deviceUpgradeComplete')}
        onPress={() => actions.explainOldBinding(card)}
        style={styles.button}
      >
        <Icon name="alert" color={COLOR.COLOR_FFB700} />
      </Touchable>
    );
  }
  return (
    <Touchable
      label={nameOf(card, feature.code)}
      disabled={!isOpen(card)}
      onPress={() => actions.openQuickFeature(card)}
      style={[styles.button, !isOpen(card) && styles.closed]}
    >
      <View style={[styles.icon, !isOpen(card) && styles.pale]}>
        <PictureOrIcon card={card} address={feature.icon} icon="chevronRight" iconSize={24} />
      </View>
    </Touchable>
  );
}

/** As the device's own screen calls it. */
function nameOf({ uiProfile }: CardDeviceInfoModel, code: string): string {
  const tile = uiProfile?.DeviceDetail?.find((container) => container.Code === code);
  return (tile && localised(tile, 'Desc')) || code;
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
