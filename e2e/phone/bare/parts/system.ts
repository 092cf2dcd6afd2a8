import type { AppStateStatus } from '@platform/appState.types';
import { facility, reactModule } from '../NativeModuleMock';

type Tell = (value: unknown) => void;

export const appState = reactModule('AppState', (phone) => {
  const told = (state: AppStateStatus) => ({ app_state: state });
  facility(phone, 'AppState').addListener('change', (state) =>
    phone.emit('appStateDidChange', told(state)),
  );
  return {
    getConstants: () => ({ initialAppState: phone.world.phone.appState }),
    getCurrentAppState: (tell: Tell) => tell(told(phone.world.phone.appState)),
  };
});

const no = (tell: Tell) => tell(false);

export const accessibility = [
  reactModule('AccessibilityInfo', () => ({
    isReduceMotionEnabled: no,
    isTouchExplorationEnabled: no,
  })),
  reactModule('AccessibilityManager', () => ({
    getCurrentReduceMotionState: no,
    getCurrentVoiceOverState: no,
  })),
];

/** The app does something with the key, or hands it back. */
export const backKey = reactModule('DeviceEventManager', (phone) => {
  const key = facility(phone, 'BackKey');
  key.addListener('press', () => phone.emit('hardwareBackPress'));
  return { invokeDefaultBackPressHandler: () => key.leaveApp() };
});

export const links = ['IntentAndroid', 'LinkingManager'].map((name) =>
  reactModule(name, (phone) => {
    const { canOpenURL, openURL } = facility(phone, 'Links');
    return { getInitialURL: async () => null, canOpenURL, openURL };
  }),
);

export const androidPermissions = reactModule('PermissionsAndroid', (phone) => {
  const { check, requestMultiple } = facility(phone, 'Permissions');
  return { checkPermission: check, requestMultiplePermissions: requestMultiple };
});

export const microtasks = reactModule('NativeMicrotasksCxx', ({ guarded }) => ({
  queueMicrotask: (work: () => void) => queueMicrotask(guarded(work)),
}));

export const idleCallbacks = reactModule('NativeIdleCallbacksCxx', ({ world, guarded }) => ({
  requestIdleCallback: (work: (deadline: object) => void) =>
    world.clock.schedule(1, () => guarded(work)({ didTimeout: false, timeRemaining: () => 10 })),
  cancelIdleCallback: (callOff: () => void) => callOff(),
}));
