import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import {
  bottomInset,
  isFullScreenIPhone,
  isIslandIPhone,
} from '@orsel/foundation/screen/ScreenUtils';
import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { CommonActions } from '@react-navigation/native';
import { Pressable, StyleSheet, View } from 'react-native';

const ITEM_HEIGHT = 49;

/** Keeps the tabs above the home indicator of iPhones and the navigation bar of Android. */
function bottomPadding() {
  if (!isFullScreenIPhone()) {
    return bottomInset();
  }
  // The design prescribes these heights instead of the phone's inset.
  return isIslandIPhone() ? 31 : 34;
}

/** The whole tab bar of the main page, not a single tab. */
export function CardTab({ state, descriptors, navigation }: BottomTabBarProps) {
  const paddingBottom = bottomPadding();
  return (
    <View
      style={[styles.bar, { height: ITEM_HEIGHT + paddingBottom, paddingBottom }]}
      role="tablist"
    >
      {state.routes.map((route, index) => {
        const { options } = descriptors[route.key] ?? {};
        const focused = index === state.index;
        const color =
          (focused ? options?.tabBarActiveTintColor : options?.tabBarInactiveTintColor) ?? '';
        return (
          <Pressable
            key={route.key}
            role="tab"
            aria-selected={focused}
            style={styles.item}
            onPress={() =>
              navigation.dispatch({ ...CommonActions.navigate(route.name), target: state.key })
            }
          >
            {options?.tabBarIcon?.({ focused, color, size: 20 })}
            <Text style={[styles.label, { color }]}>{options?.title}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-around',
    backgroundColor: COLOR.COLOR_DDDDDF,
  },
  item: { width: '30%', alignItems: 'center', justifyContent: 'center' },
  label: { marginTop: 5, fontSize: 12 },
});
