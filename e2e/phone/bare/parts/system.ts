/*
 * Connects React Native's system modules to the matching facilities of the simulated phone. App
 * state changes and presses of the back key travel from the phone to the app as events. Links and
 * permissions go from the app to the phone, mostly under other names. Scheduled callbacks are
 * wrapped in `withCrashHandling` before they run.
 */
import type { AppStateStatus } from '@platform/appState.types';
import { facility, reactModule } from '../NativeModuleMock';

type Callback = (value: unknown) => void;

export const appState = reactModule('AppState', (phone) => {
  // The event and the callback of `getCurrentAppState` both use this shape, so they can't drift
  // apart.
  const toPayload = (state: AppStateStatus) => ({ app_state: state });
  facility(phone, 'AppState').addListener('change', (state) =>
    phone.emit('appStateDidChange', toPayload(state)),
  );
  return {
    getConstants: () => ({ initialAppState: phone.world.phone.appState }),
    getCurrentAppState: (callback: Callback) => callback(toPayload(phone.world.phone.appState)),
  };
});

/**
 * Reports each accessibility setting as off, and does so before the call returns.
 */
const reportFalse = (callback: Callback) => callback(false);

export const accessibility = [
  reactModule('AccessibilityInfo', () => ({
    isReduceMotionEnabled: reportFalse,
    isTouchExplorationEnabled: reportFalse,
  })),
  reactModule('AccessibilityManager', () => ({
    getCurrentReduceMotionState: reportFalse,
    getCurrentVoiceOverState: reportFalse,
  })),
];

export const backKey = reactModule('DeviceEventManager', (phone) => {
  const key = facility(phone, 'BackKey');
  key.addListener('press', () => phone.emit('hardwareBackPress'));
  // React Native calls this if no listener in the app has handled the press. The simulated phone
  // then leaves the app.
  return { invokeDefaultBackPressHandler: () => key.leaveApp() };
});

export const links = ['IntentAndroid', 'LinkingManager'].map((name) =>
  reactModule(name, (phone) => {
    // The functions are taken out of the facility and called without it, so they can't rely on
    // `this`.
    const { canOpenURL, openURL } = facility(phone, 'Links');
    return { getInitialURL: async () => null, canOpenURL, openURL };
  }),
);

export const androidPermissions = reactModule('PermissionsAndroid', (phone) => {
  const { check, requestMultiple } = facility(phone, 'Permissions');
  return { checkPermission: check, requestMultiplePermissions: requestMultiple };
});

export const microtasks = reactModule('NativeMicrotasksCxx', ({ withCrashHandling }) => ({
  // The inner `queueMicrotask` is Node's global function, not this property, so the call doesn't
  // recurse.
  queueMicrotask: (work: () => void) => queueMicrotask(withCrashHandling(work)),
}));

export const idleCallbacks = reactModule(
  'NativeIdleCallbacksCxx',
  ({ world, withCrashHandling }) => ({
    // The work runs once the world's clock has advanced by 1, and not when the process is really
    // idle. It is told that 10 ms remain and that no timeout has passed.
    requestIdleCallback: (work: (deadline: object) => void) =>
      world.clock.schedule(1, () =>
        withCrashHandling(work)({ didTimeout: false, timeRemaining: () => 10 }),
      ),
    // The ID from `requestIdleCallback` is the function that cancels the callback.
    cancelIdleCallback: (cancel: () => void) => cancel(),
  }),
);
