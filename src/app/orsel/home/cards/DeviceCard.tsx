import { BadgeDot } from '@components/BadgeDot';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { type ComponentRef, useRef } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { deviceDisplayName, homeCardOf, isUsable, quickFeatureOf } from '../store/cardRules';
import type { CardActions } from './CardActions';
import { CardButton } from './CardButton';
import { CARD_HEIGHT } from './cardSize';
import { onlineState } from './onlineState';
import { PictureOrIcon } from './PictureOrIcon';

interface DeviceCardProps {
  card: CardDeviceInfoModel;
  width: number;
  actions: CardActions;
}

/** Shows one device. The UI profile of its model defines what the card contains. */
export const DeviceCard = observer(function DeviceCard({ card, width, actions }: DeviceCardProps) {
  const frame = useRef<ComponentRef<typeof View>>(null);
  const layout = homeCardOf(card);
  const name = deviceDisplayName(card);
  const hasUpdate = layout?.IsDisplayNotification && card.newVersion !== '';
  const label = [
    name,
    layout?.IsDisplayOnline && onlineState(card).text,
    hasUpdate && strings('sanitizerInfoPage.firmwareHasNewVersionItemSubtitle'),
  ];
  const showMenu = () => frame.current?.measureInWindow((x, y) => actions.showMenu(card, x, y));
  return (
    <View ref={frame} style={[styles.frame, { width }]}>
      <Pressable
        role="button"
        aria-label={label.filter(Boolean).join(', ')}
        onPress={() => actions.open(card)}
        delayLongPress={500}
        onLongPress={showMenu}
        // Lets screen readers open the menu without a long press.
        accessibilityActions={[
          { name: 'longpress', label: strings('lockDetailPage.unlockRecordMoreTitle') },
        ]}
        onAccessibilityAction={showMenu}
        style={({ pressed }) => [styles.card, pressed && styles.pressed]}
      >
        {layout?.IsDisplayDeviceName && (
          <View style={styles.line}>
            <Text
              numberOfLines={1}
              style={[textStyles.title, styles.name, !isUsable(card) && styles.grey]}
            >
              {name}
            </Text>
            {hasUpdate && <BadgeDot color={COLOR.COLOR_FA2B2D} />}
          </View>
        )}
        {layout && <StateLine card={card} isShown={layout.IsDisplayOnline} />}
        <View
          style={[
            styles.picture,
            layout && quickFeatureOf(layout) && styles.besideButton,
            !isUsable(card) && styles.greyPicture,
          ]}
        >
          <PictureOrIcon
            url={layout?.DeviceLogoIcon && getLocalizedField(layout, 'DeviceLogoIcon')}
            icon="devices"
            iconSize={44}
          />
        </View>
        {!layout && (
          <Text numberOfLines={2} style={[textStyles.caption, styles.fallbackName]}>
            {name}
          </Text>
        )}
      </Pressable>
      {layout && <CardButton card={card} layout={layout} actions={actions} />}
    </View>
  );
});

/** Keeps its height while hidden, so that the pictures of all cards align. */
function StateLine({ card, isShown }: { card: CardDeviceInfoModel; isShown?: boolean }) {
  const { text, color } = onlineState(card);
  const [dot, textColor] = isUsable(card) ? [color, COLOR.COLOR_616161] : [grey, grey];
  return (
    <View style={[styles.line, !isShown && styles.hidden]} aria-hidden={!isShown}>
      <View style={[styles.dot, { backgroundColor: dot }]} />
      <Text style={[textStyles.caption, { color: textColor }]}>{text}</Text>
    </View>
  );
}

const grey = COLOR.COLOR_8A8A8A;

const styles = StyleSheet.create({
  frame: { height: CARD_HEIGHT },
  card: {
    flex: 1,
    padding: 14,
    borderRadius: 18,
    backgroundColor: COLOR.COLOR_WHITE,
    boxShadow: '0 4px 14px rgba(37, 54, 120, 0.08)',
  },
  pressed: { backgroundColor: '#F4F6FC' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, fontSize: 16 },
  grey: { color: grey },
  picture: { flex: 1, marginTop: 8, alignItems: 'center', justifyContent: 'center' },
  besideButton: { marginRight: 36 },
  greyPicture: { opacity: 0.4, filter: 'grayscale(1)' },
  fallbackName: { textAlign: 'center' },
  dot: { width: 7, height: 7, borderRadius: 3.5 },
  hidden: { opacity: 0 },
});
