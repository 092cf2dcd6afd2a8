/*
 * Shows a menu over a backdrop at a place that the caller chooses, if wanted with a view above the
 * items. The popup's height is worked out from its contents before layout, so that its top can be
 * moved to fit the window. Presses on the backdrop and on items both end in `close`, which the
 * caller supplies.
 */
import { Backdrop } from '@components/Backdrop';
import { Icon, type IconName } from '@components/Icon';
import { RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';

export interface MenuItem {
  readonly icon: IconName;
  readonly title: string;
  readonly isDangerous?: boolean;
  readonly onPress: () => void;
}

/**
 * The edges of the popup in the window. `top` is a wish that may be corrected; a given `right`
 * also aligns the subject to the right.
 */
export interface MenuPosition {
  readonly top: number;
  readonly left?: number;
  readonly right?: number;
}

interface HomeMenuProps {
  /** Announced by the screen reader on opening. */
  label: string;
  items: readonly MenuItem[];
  position: MenuPosition;
  /** Shown above the items, e.g. the card that the menu belongs to. */
  subject?: { readonly view: ReactNode; readonly height: number };
  /**
   * Has to call `onClosed`, which is the action of the pressed item, or the item does nothing. A
   * press on the backdrop passes none.
   */
  close: (onClosed?: () => void) => void;
}

/**
 * Serves both the style of an item and the sum below, so items must keep this fixed height.
 */
const ROW_HEIGHT = 50;
const GAP = 8;
const MARGIN = 12;

export function HomeMenu({ label, items, position, subject, close }: HomeMenuProps) {
  const opacity = useEnterExitAnimation();
  // Three items below a subject 176 high take 3 * 50 + 176 + 8 = 334.
  const height = items.length * ROW_HEIGHT + (subject ? subject.height + GAP : 0);
  const maxTop = useWindowDimensions().height - height - MARGIN;
  // In a window 800 high, that popup may start at 800 - 334 - 12 = 454 at most, so a wish of 600
  // becomes 454 and 300 stays. The lower bound is applied last: a popup too high for the window
  // begins below the status bar and runs over the bottom instead.
  const top = Math.max(Math.min(position.top, maxTop), getStatusBarHeight() + GAP);
  return (
    <Backdrop label={label} opacity={opacity} onPress={() => close()}>
      <View style={[styles.popup, position, { top }]}>
        {subject && (
          <View
            aria-hidden
            style={[styles.subject, position.right !== undefined && { alignSelf: 'flex-end' }]}
          >
            {subject.view}
          </View>
        )}
        <View role="menu" style={styles.menu}>
          {items.map(({ icon, title, isDangerous, onPress }) => (
            <Pressable
              key={title}
              role="menuitem"
              onPress={() => close(onPress)}
              style={({ pressed }) => [styles.item, pressed && styles.pressed]}
            >
              <Icon name={icon} size={20} color={isDangerous ? COLOR.COLOR_DA1111 : undefined} />
              <Text
                numberOfLines={1}
                style={[textStyles.body, styles.title, isDangerous && styles.dangerous]}
              >
                {title}
              </Text>
            </Pressable>
          ))}
        </View>
      </View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  popup: { position: 'absolute', gap: GAP, pointerEvents: 'box-none' },
  subject: { alignSelf: 'flex-start', pointerEvents: 'none' },
  menu: { borderRadius: RADIUS, overflow: 'hidden', backgroundColor: COLOR.COLOR_WHITE },
  item: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
  },
  // Small, so that the titles fit the width of a card on a small screen.
  title: { fontSize: 15 },
  dangerous: { color: COLOR.COLOR_DA1111 },
  pressed: { backgroundColor: COLOR.COLOR_F3F3F3 },
});
