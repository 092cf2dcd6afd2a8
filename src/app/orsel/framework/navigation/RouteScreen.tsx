/*
 * Connects a route to a screen component by translating its navigation object, focus events and
 * wrapped parameters into the forms that screens use. If the screen throws while rendering, the
 * error boundary shows `BrokenScreen` in its place, and the boundary's key restarts the screen
 * when its parameters change.
 */
import { ErrorBoundary } from '@components/ErrorBoundary';
import { setStatusBarStyle } from '@platform/statusBar';
import { compareShallow } from 'mobx';
import { type ComponentType, useLayoutEffect, useMemo, useState } from 'react';
import type { ScreenProps } from '../routes';
import { statusBarOf } from '../setStatusBar';
import { BrokenScreen } from './BrokenScreen';
import { FocusEvents } from './FocusEvents';
import { type MountedRoute, toNavigation } from './navigationAdapter';
import { unwrapParams } from './wrappedParams';

interface RouteScreenProps extends MountedRoute {
  screen: ComponentType<ScreenProps>;
}

/** Adapts a screen class to a React Navigation route component. */
export function RouteScreen({ screen: Screen, navigation, route }: RouteScreenProps) {
  const [focusEvents] = useState(() => new FocusEvents());
  const screenNavigation = useMemo(
    () => toNavigation({ navigation, route: { key: route.key } }, focusEvents),
    [navigation, route.key, focusEvents],
  );

  const params = useMemo(() => unwrapParams(route.params), [route.params]);
  // If the screen is opened again with other parameters, `remountKey` changes and remounts it.
  const [opened, setOpened] = useState({ params, remountKey: 1 });
  // Setting state during render makes React render again at once with the new values. The check
  // stops the loop and ignores a new object with the same values: going from `{ id: 1 }` to `{ id:
  // 2 }` raises the key from 1 to 2.
  if (!compareShallow(opened.params, params)) {
    setOpened({ params, remountKey: opened.remountKey + 1 });
  }

  // Must stay above the next effect, because effects run in order and that one may call `focus`
  // immediately.
  useLayoutEffect(
    () => focusEvents.addListener('didFocus', () => setStatusBarStyle(statusBarOf(Screen))),
    [Screen, focusEvents],
  );
  useLayoutEffect(() => {
    const stopFocus = navigation.addListener('focus', focusEvents.focus);
    const stopBlur = navigation.addListener('blur', focusEvents.blur);
    // The first focus event may have fired before this listener was added.
    if (navigation.isFocused()) {
      // If the focus event arrives as well, `FocusEvents` drops the repeat.
      focusEvents.focus();
    }
    return () => {
      stopFocus();
      stopBlur();
    };
  }, [navigation, focusEvents]);

  return (
    <ErrorBoundary
      key={opened.remountKey}
      name={`The screen of ${route.key}`}
      fallback={(retry) => (
        <BrokenScreen
          onRetry={retry}
          onBack={navigation.canGoBack() ? screenNavigation.goBack : undefined}
        />
      )}
    >
      <Screen navigation={screenNavigation} params={opened.params} />
    </ErrorBoundary>
  );
}
