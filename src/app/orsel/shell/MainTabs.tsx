import { Icon, type IconName } from '@components/Icon';
import { Inert } from '@components/Inert';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { tabTable } from '@orsel/foundation/constants/routeTable';
import { CardTab } from '@orsel/framework/header/CardTab';
import { strings } from '@orsel/i18n/strings';
import {
  type BottomTabNavigationOptions,
  createBottomTabNavigator,
} from '@react-navigation/bottom-tabs';
import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { componentLoader } from './componentLoader';
import { preloadLockDetailPage } from './preloadLockDetailPage';

const Tabs = createBottomTabNavigator();

const icons: Record<keyof typeof tabTable, readonly [focused: IconName, unfocused: IconName]> = {
  cardHome: ['home', 'homeOutline'],
  cardMine: ['account', 'accountOutline'],
};

const tabOptions: BottomTabNavigationOptions = {
  headerShown: false,
  lazy: true,
  animation: 'none',
  tabBarActiveTintColor: COLOR.COLOR_2550F7,
  tabBarInactiveTintColor: COLOR.COLOR_6E6E6E,
};

function renderTab(name: keyof typeof tabTable, params: object | undefined) {
  const [focused, unfocused] = icons[name];
  return (
    <Tabs.Screen
      key={name}
      name={name}
      initialParams={params}
      getComponent={componentLoader(name, tabTable[name])}
      options={{
        title: strings(tabTable[name].titleKey),
        tabBarIcon: (state) => (
          <Icon name={state.focused ? focused : unfocused} size={20} color={state.color} />
        ),
      }}
    />
  );
}

/** Makes inactive tabs inert, because browsers keep them in the document. */
function Scene({ children }: { children: ReactNode }) {
  return (
    <Inert when={!useIsFocused()} style={styles.scene}>
      {children}
    </Inert>
  );
}

const styles = StyleSheet.create({ scene: { flex: 1 } });

/** The tabs of the route `mainPage`. */
export function MainTabs({ route }: { route: { params?: object } }) {
  // Created only once, because new tab components would remount the tabs.
  const [tabs] = useState(() => [
    renderTab('cardHome', route.params),
    renderTab('cardMine', route.params),
  ]);
  useEffect(preloadLockDetailPage, []);
  return (
    <Tabs.Navigator
      backBehavior="none"
      screenOptions={tabOptions}
      tabBar={(bar) => <CardTab {...bar} />}
      screenLayout={({ children }) => <Scene>{children}</Scene>}
    >
      {tabs}
    </Tabs.Navigator>
  );
}
