import { Backdrop } from '@components/Backdrop';
import { Icon, type IconName } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { useAppearance } from '@components/useAppearance';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';

export interface MenuItem {
  readonly icon: IconName;
  readonly title: string;
  readonly onPress: () => void;
}

/** Where the menu's upper edge is, and one of its sides. */
export interface MenuPlace {
  readonly top: number;
  readonly left?: number;
  readonly right?: number;
}

interface HomeMenuProps {
  items: readonly MenuItem[];
  place: MenuPlace;
  /** Closes the menu, then does what the chosen item is for. */
  close: (chosen?: () => void) => void;
}

const ROW_HEIGHT = 50;
const MARGIN = 12;

/** A few things to choose from, beside what they are about. */
export function HomeMenu({ items, place, close }: HomeMenuProps) {
  const appearance = useAppearance();
  const lowest = useWindowDimensions().height - items.length * ROW_HEIGHT - MARGIN;
  return (
    <Backdrop appearance={appearance} onPress={() => close()}>
      <View role="menu" style={[styles.menu, place, { top: Math.min(place.top, lowest) }]}>
        {items.map(({ icon, title, onPress }) => (
          <Pressable
            key={title}
            role="menuitem"
            onPress={() => close(onPress)}
            style={({ pressed }) => [styles.item, pressed && styles.pressed]}
          >
            <Icon name={icon} size={20} />
            <Text numberOfLines={1} style={[textStyles.body, styles.title]}>
              {title}
            </Text>
          </Pressable>
        ))}
      </View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  menu: {
    position: 'absolute',
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: COLOR.COLOR_WHITE,
  },
  item: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
  },
  // Beside a card, half of a small screen has to do.
  title: { fontSize: 15 },
  pressed: { backgroundColor: COLOR.COLOR_F3F3F3 },
});
