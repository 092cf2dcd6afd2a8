import { TapGuard } from '@components/TapGuard';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { Config } from '@orsel/foundation/session/Config';
import { unwrapParams } from '@orsel/framework/navigation/wrappedParams';
import {
  createNavigationContainerRef,
  DefaultTheme,
  NavigationContainer,
  type ParamListBase,
} from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { componentLoader } from './componentLoader';
import type { FirstScreen } from './firstScreen';
import { MainTabs } from './MainTabs';
import { ownOptions, routeOptions, stackAnimation, stackOptions } from './stackOptions';

const Stack = createStackNavigator();
const navigator = createNavigationContainerRef<ParamListBase>();

/** Handles the back button if no screen does. Returns false on the first screen, so that the app closes. */
export function goBack(): boolean {
  if (!navigator.isReady() || !navigator.canGoBack()) {
    return false;
  }
  navigator.goBack();
  return true;
}

/** Call this only once. New route components would remount all screens. */
const buildStack = () => ({
  screenOptions: stackOptions(),
  screens: Object.entries(routeTable).map(([name, route]) => (
    <Stack.Screen
      key={name}
      name={name}
      getComponent={name === 'mainPage' ? () => MainTabs : componentLoader(name, route)}
      options={(opened) => ({
        ...routeOptions(name, route),
        ...ownOptions(route, unwrapParams(opened.route.params)),
      })}
    />
  )),
});

const saveCurrentRoute = () =>
  Config.getInstance().setCurrentRouteName(navigator.getCurrentRoute()?.name);

const topScreenKey = () => navigator.getRootState()?.routes.at(-1)?.key;

export function Navigator({ first }: { first: FirstScreen }) {
  const [{ screenOptions, screens }] = useState(buildStack);
  const [screenKey, setScreenKey] = useState<string>();
  const onChange = () => {
    saveCurrentRoute();
    setScreenKey(topScreenKey());
  };
  return (
    <NavigationContainer
      ref={navigator}
      theme={DefaultTheme}
      documentTitle={{ enabled: false }}
      initialState={{ routes: [first] }}
      onReady={saveCurrentRoute}
      onStateChange={onChange}
    >
      <TapGuard resetKey={screenKey} style={styles.fill}>
        <Stack.Navigator screenOptions={() => ({ ...screenOptions, animation: stackAnimation() })}>
          {screens}
        </Stack.Navigator>
      </TapGuard>
    </NavigationContainer>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
