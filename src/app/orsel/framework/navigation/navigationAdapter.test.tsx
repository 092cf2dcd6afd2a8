/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { Text } from '@components/Text';
import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { strings } from '@orsel/i18n/strings';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Component, createContext } from 'react';
import { toasts } from '../hud/toasts';
import type { Navigation, ScreenProps } from '../routes';
import type { MountedRoute } from './navigationAdapter';
import { RouteScreen } from './RouteScreen';

const Stack = createStackNavigator();
const Tabs = createBottomTabNavigator();
const RouteName = createContext('');

// The navigators need this class, which jsdom doesn't have.
globalThis.ResizeObserver = class {
  observe() {}
  unobserve() {}
  disconnect() {}
};

/** Props of the latest screen of each name. */
const opened: Record<string, ScreenProps> = {};
let events: string[] = [];
let failingScreen = '';

/** Used for all routes: shows its initial parameters and records its events. */
class Probe extends Component<ScreenProps> {
  static override contextType = RouteName;
  private readonly initialParams = this.props.params;

  override componentDidMount() {
    const { navigation } = this.props;
    const name = String(this.context);
    navigation.addListener('didFocus', () => events.push(`+${name}`));
    navigation.addListener('didBlur', () => events.push(`-${name}`));
  }

  override render() {
    opened[String(this.context)] = this.props;
    if (this.context === failingScreen) {
      throw new Error('Render error');
    }
    return <Text testID="screen">{`${this.context} ${JSON.stringify(this.initialParams)}`}</Text>;
  }
}

const Screen = (mounted: MountedRoute & { route: { name: string } }) => (
  <RouteName value={mounted.route.name}>
    <RouteScreen screen={Probe} {...mounted} />
  </RouteName>
);

const MainTabs = () => (
  <Tabs.Navigator screenOptions={{ headerShown: false, lazy: false }} tabBar={() => null}>
    <Tabs.Screen name="cardHome" component={Screen} />
    <Tabs.Screen name="cardMine" component={Screen} />
  </Tabs.Navigator>
);

function start() {
  events = [];
  failingScreen = '';
  const { unmount } = render(
    <NavigationContainer>
      <Stack.Navigator initialRouteName="splash" screenOptions={{ headerShown: false }}>
        <Stack.Screen name="splash" component={Screen} />
        <Stack.Screen name="mainPage" component={MainTabs} />
        <Stack.Screen name="login" component={Screen} />
        <Stack.Screen name="feedback" component={Screen} />
        <Stack.Screen name="lostKeyAlert" component={Screen} />
        <Stack.Screen name="videoViewer" component={Screen} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  return unmount;
}

const screens = () => screen.getAllByTestId('screen').map((shown) => shown.textContent);

function navigateFrom(name: string, go: (navigation: Navigation) => void) {
  const screen = opened[name];
  if (!screen) {
    throw new Error(`${name} was never open`);
  }
  act(() => go(screen.navigation));
}

test('opens, returns to and closes screens', () => {
  const unmount = start();
  navigateFrom('splash', (splash) => splash.replace('login', { resetKeyStore: true }));
  expect(screens()).toEqual(['login {"resetKeyStore":true}']);

  // The toast of a screen disappears when the screen opens another one.
  toasts.show('Of the login');
  navigateFrom('login', (login) => login.navigate('feedback'));
  expect(toasts.current).toBeUndefined();
  navigateFrom('feedback', (feedback) => feedback.navigate('lostKeyAlert'));
  navigateFrom('lostKeyAlert', (alert) => alert.push('feedback'));
  expect(screens()).toHaveLength(4);

  // Returns to "login", which is remounted because its parameters differ.
  navigateFrom('feedback', (feedback) => feedback.navigate('login', {}));
  expect(screens()).toEqual(['login {}']);

  navigateFrom('login', (login) => login.navigate('feedback'));
  navigateFrom('feedback', (feedback) => feedback.navigate('lostKeyAlert'));
  // Closes the covered screen and those above it. The second call does nothing.
  navigateFrom('feedback', (feedback) => {
    feedback.goBack();
    feedback.goBack();
  });
  // These calls do nothing: "lostKeyAlert" has already closed, and "login" is the only screen left.
  navigateFrom('lostKeyAlert', (alert) => alert.goBack());
  navigateFrom('login', (login) => login.goBack());
  expect(screens()).toEqual(['login {}']);
  unmount();
});

test("keeps a visitor's screen open when the screens below it close", () => {
  const unmount = start();
  navigateFrom('splash', (splash) => splash.reset(['mainPage'], ['feedback']));
  navigateFrom('feedback', (feedback) => feedback.navigate('lostKeyAlert'));
  // A visitor rings while other screens are open. The home screen opens a loading screen (here "login"),
  // which the visitor's screen then replaces.
  navigateFrom('cardHome', (home) => home.navigate('login', {}));
  navigateFrom('login', (wait) => wait.replace('videoViewer', { data: 'visitor' }));
  navigateFrom('feedback', (feedback) => feedback.goBack());
  expect(screens()).toEqual(['cardHome {}', 'cardMine {}', 'videoViewer {"data":"visitor"}']);
  navigateFrom('cardHome', (home) => home.reset(['mainPage']));
  expect(screens()).toHaveLength(3);
  expect(opened.videoViewer?.navigation.isFocused()).toBe(true);
  navigateFrom('cardHome', (home) => home.reset(['login']));
  expect(screens()).toEqual(['login {}']);
  unmount();
});

test('tolerates calls from a screen that has just closed', () => {
  const logError = jest.spyOn(console, 'error').mockImplementation();
  const unmount = start();
  navigateFrom('splash', (splash) => splash.navigate('feedback'));
  navigateFrom('feedback', (feedback) => {
    feedback.goBack();
    feedback.setOptions({ title: 'Gone' });
  });
  expect(screens()).toEqual(['splash {}']);
  // The closed screen can still open another one, e.g. after a late response.
  navigateFrom('feedback', (feedback) => feedback.navigate('lostKeyAlert'));
  navigateFrom('splash', (splash) => splash.reset(['login']));
  expect(screens()).toEqual(['login {}']);
  expect(logError).not.toHaveBeenCalled();
  logError.mockRestore();
  unmount();
});

test('opens screens above the main tabs', () => {
  const unmount = start();
  navigateFrom('splash', (splash) => splash.replace('mainPage'));
  // `reset` closes "lostKeyAlert", because it was opened from the visible home screen, not from a covered
  // one.
  navigateFrom('cardHome', (home) => home.navigate('lostKeyAlert'));
  navigateFrom('cardHome', (home) => home.reset(['mainPage'], ['feedback']));
  // Does nothing, because the main tabs are the lowest screen.
  navigateFrom('cardHome', (home) => home.goBack());
  // From a covered screen, `navigate` opens a second "feedback" instead of returning to the first one.
  navigateFrom('cardHome', (home) => home.navigate('lostKeyAlert'));
  navigateFrom('cardHome', (home) => home.navigate('feedback'));
  for (const data of ['one lock', 'another', 'another']) {
    navigateFrom('cardHome', (home) => home.navigate('videoViewer', { data }));
  }
  const tabs = ['cardHome {}', 'cardMine {}'];
  const viewers = ['videoViewer {"data":"one lock"}', 'videoViewer {"data":"another"}'];
  const aboveTabs = ['feedback {}', 'lostKeyAlert {}', 'feedback {}', ...viewers];
  expect(screens()).toEqual([...tabs, ...aboveTabs]);
  navigateFrom('cardMine', (mine) => mine.reset(['login', { resetData: null }]));
  expect(screens()).toEqual(['login {"resetData":null}']);
  unmount();
});

test('reuses the open screen of the same lock, with updated data', () => {
  const unmount = start();
  navigateFrom('splash', (splash) => splash.reset(['mainPage'], ['feedback']));
  const cards = ['Door', 'Front door'].map(
    (nickname) => new CardDeviceInfoModel({ sn: 'Z3R0042', nickname }),
  );
  for (const data of cards) {
    navigateFrom('cardHome', (home) => home.navigate('videoViewer', { data }));
  }
  expect(screens()).toHaveLength(4);
  expect(opened.videoViewer?.params).toEqual({ data: cards[1] });
  unmount();
});

test('notifies screens once of each focus change, including the first', () => {
  const unmount = start();
  navigateFrom('splash', (splash) => {
    splash.navigate('feedback');
    expect([splash.isFocused(), events]).toEqual([false, ['+splash']]);
  });
  navigateFrom('feedback', (feedback) => feedback.goBack());
  navigateFrom('splash', (splash) => splash.replace('mainPage'));
  expect(events).toEqual(['+splash', '+feedback', '-splash', '+splash', '+cardHome']);
  unmount();
});

test('passes functions as parameters', () => {
  const warn = jest.spyOn(console, 'warn');
  const unmount = start();
  const data = () => 'film';
  navigateFrom('splash', (splash) => splash.navigate('videoViewer', { data }));
  expect(opened.videoViewer?.params).toEqual({ data });
  expect(warn).not.toHaveBeenCalled();
  unmount();
});

test('offers to retry or close a screen that fails to render', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const unmount = start();
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
  failingScreen = 'feedback';
  navigateFrom('splash', (splash) => splash.navigate('feedback'));
  press(strings('common.retryTxt'));
  expect(screens()).toEqual(['splash {}']);
  failingScreen = '';
  press(strings('common.retryTxt'));
  expect(screens()).toEqual(['splash {}', 'feedback {}']);

  failingScreen = 'lostKeyAlert';
  navigateFrom('feedback', (feedback) => feedback.navigate('lostKeyAlert'));
  press(strings('common.backTxt'));
  expect(screens()).toEqual(['splash {}', 'feedback {}']);
  unmount();
});
