import { simulatedWorld } from '@simulator/testing';
import {
  checkMultiplePermission,
  requestBleAdvertisePermission,
  requestBleConnectPermission,
  requestCameraPermission,
  requestMicPermission,
  requestPhotoPermission,
  requestWritePermission,
} from './PermissionUtils';

const simulated = simulatedWorld();
const showRationale = jest.fn();
const options = { callShowAuthPopup: showRationale };

/** Restarts the app. Permissions that were refused earlier stay refused. */
async function startPhone(properties: { os?: 'ios'; apiLevel?: number }, refused: string[]) {
  const { phone } = simulated.world;
  phone.properties = { ...phone.properties, ...properties };
  for (const name of refused) {
    phone.refusedPermissions.add(name);
  }
  await simulated.restartApp();
}

beforeEach(() => showRationale.mockReset());

test('requires all Bluetooth permissions on Android 12, and the location permission on Android 11', async () => {
  const requestBoth = () =>
    Promise.all([requestBleConnectPermission(), requestBleAdvertisePermission()]);
  await startPhone({ apiLevel: 31 }, ['android.permission.BLUETOOTH_CONNECT']);
  expect(await requestBoth()).toEqual([false, false]);
  await startPhone({ apiLevel: 30 }, []);
  expect(await requestBoth()).toEqual([true, true]);
  await startPhone({ apiLevel: 30 }, ['android.permission.ACCESS_FINE_LOCATION']);
  expect(await requestBoth()).toEqual([false, true]);
});

test('shows the rationale only before a system prompt', async () => {
  expect(await requestCameraPermission(options)).toBe(true);
  expect(await requestCameraPermission(options)).toBe(true);
  expect(showRationale).toHaveBeenCalledTimes(1);
  // Since Android 11, writing files needs no permission.
  await startPhone({ apiLevel: 30 }, ['android.permission.WRITE_EXTERNAL_STORAGE']);
  expect(await requestWritePermission(options)).toBe(true);
  expect(showRationale).toHaveBeenCalledTimes(1);
});

test('reading photos needs a permission only before Android 13', async () => {
  await startPhone({ apiLevel: 33 }, ['android.permission.READ_EXTERNAL_STORAGE']);
  expect(await requestPhotoPermission()).toBe(true);
  await startPhone({ apiLevel: 32 }, []);
  expect(await requestPhotoPermission()).toBe(false);
});

test('skips the camera permission on iOS, but checks the microphone permission', async () => {
  await startPhone({ os: 'ios', apiLevel: 0 }, ['camera', 'microphone']);
  expect(await requestCameraPermission(options)).toBe(true);
  expect(showRationale).not.toHaveBeenCalled();
  expect(await checkMultiplePermission()).toBe(false);
});

test('prompts for the microphone on iOS', async () => {
  await startPhone({ os: 'ios', apiLevel: 0 }, []);
  expect(await checkMultiplePermission()).toBe(false);
  expect(await requestMicPermission()).toBe(true);
  expect(await checkMultiplePermission()).toBe(true);
});
