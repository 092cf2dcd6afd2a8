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
import type { FirstScreen } from './firstScreen';
import { MainTabs } from './MainTabs';
import { routeComponent } from './routeComponent';
import { ownOptions, routeOptions, stackAnimation, stackOptions } from './stackOptions';

const Stack = createStackNavigator();
const navigator = createNavigationContainerRef<ParamListBase>();

/** What the back key does when no screen has a use for it. At the bottom it leaves the app. */
export function goBack(): boolean {
  if (!navigator.isReady() || !navigator.canGoBack()) {
    return false;
  }
  navigator.goBack();
  return true;
}

const buildStack = () => ({
  screenOptions: stackOptions(),
  screens: Object.entries(routeTable).map(([name, route]) => (
    <Stack.Screen
      key={name}
      name={name}
      getComponent={name === 'mainPage' ? () => MainTabs : routeComponent(name, route)}
      options={(opened) => ({
        ...routeOptions(name, route),
        ...ownOptions(route, unwrapParams(opened.route.params)),
      })}
    />
  )),
});

const saveCurrentRoute = () =>
  Config.getInstance().setCurrentRouteName(navigator.getCurrentRoute()?.name);

/** Names the screen on top. The main tabs are one. */
const keyOnTop = () => navigator.getRootState()?.routes.at(-1)?.key;

export function Navigator({ first }: { first: FirstScreen }) {
  const [{ screenOptions, screens }] = useState(buildStack);
  const [onTop, setOnTop] = useState<string>();
  const onChange = () => {
    saveCurrentRoute();
    setOnTop(keyOnTop());
  };
  return (
    <NavigationContainer
      ref={navigator}
      theme={DefaultTheme}
      documentTitle={{ enabled: false }}
      initialState={{ routes: [first] }}
      // The name of the screen on top, or of the open tab while the tabs are.
      onReady={saveCurrentRoute}
      onStateChange={onChange}
    >
      <TapGuard resetKey={onTop} style={styles.whole}>
        <Stack.Navigator screenOptions={() => ({ ...screenOptions, animation: stackAnimation() })}>
          {screens}
        </Stack.Navigator>
      </TapGuard>
    </NavigationContainer>
  );
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
