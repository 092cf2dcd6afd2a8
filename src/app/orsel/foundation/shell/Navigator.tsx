import { routeTable } from '@orsel/foundation/constants/routeTable';
import { Config } from '@orsel/foundation/session/Config';
import { unseal } from '@orsel/framework/navigation/sealedParams';
import {
  createNavigationContainerRef,
  DefaultTheme,
  NavigationContainer,
  type NavigationState,
  type PartialState,
} from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { useState } from 'react';
import { MainTabs } from './MainTabs';
import { routeComponent } from './routeComponent';
import { ownOptions, routeOptions, stackOptions } from './stackOptions';

const Stack = createStackNavigator();
const navigator = createNavigationContainerRef();

/** What the back key does when no screen has a use for it. At the bottom it leaves the app. */
export function goBack(): boolean {
  if (!navigator.isReady() || !navigator.canGoBack()) {
    return false;
  }
  navigator.goBack();
  return true;
}

/** Looks up every title, so it is built once, when the language is known. */
const buildStack = () => ({
  screenOptions: stackOptions(),
  screens: Object.entries(routeTable).map(([name, route]) => {
    const usual = routeOptions(name, route);
    return (
      <Stack.Screen
        key={name}
        name={name}
        getComponent={name === 'mainPage' ? () => MainTabs : routeComponent(name, route)}
        options={(opened) => ({ ...usual, ...ownOptions(route, unseal(opened.route.params)) })}
      />
    );
  }),
});

export function Navigator() {
  const [{ screenOptions, screens }] = useState(buildStack);
  return (
    <NavigationContainer
      ref={navigator}
      theme={DefaultTheme}
      documentTitle={{ enabled: false }}
      onStateChange={(state) => Config.getInstance().setCurrentRouteName(getActiveRouteName(state))}
    >
      <Stack.Navigator initialRouteName="splash" screenOptions={screenOptions}>
        {screens}
      </Stack.Navigator>
    </NavigationContainer>
  );
}

type State = NavigationState | PartialState<NavigationState>;

/** The screen on top; while the tabs are, the name of the open tab. */
function getActiveRouteName(state: State | undefined): string | undefined {
  const route = state?.routes[state.index ?? 0];
  if (!route) {
    return undefined;
  }
  return route.state ? getActiveRouteName(route.state) : route.name;
}
