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
const explain = jest.fn();
const explained = { callShowAuthPopup: explain };

async function startPhone(facts: { os?: 'ios'; apiLevel?: number }, refused: string[]) {
  const { phone } = simulated.world;
  phone.facts = { ...phone.facts, ...facts };
  for (const name of refused) {
    phone.refusedPermissions.add(name);
  }
  await simulated.restartApp();
}

beforeEach(() => explain.mockReset());

test('Bluetooth counts only as a whole, and with the location before Android 12', async () => {
  const answers = () =>
    Promise.all([requestBleConnectPermission(), requestBleAdvertisePermission()]);
  await startPhone({ apiLevel: 31 }, ['android.permission.BLUETOOTH_CONNECT']);
  expect(await answers()).toEqual([false, false]);
  await startPhone({ apiLevel: 30 }, []);
  expect(await answers()).toEqual([true, true]);
  await startPhone({ apiLevel: 30 }, ['android.permission.ACCESS_FINE_LOCATION']);
  expect(await answers()).toEqual([false, true]);
});

test('the user reads what a permission is for, unless the phone does not ask', async () => {
  expect(await requestCameraPermission(explained)).toBe(true);
  expect(await requestCameraPermission(explained)).toBe(true);
  expect(explain).toHaveBeenCalledTimes(1);
  await startPhone({ apiLevel: 30 }, ['android.permission.WRITE_EXTERNAL_STORAGE']);
  expect(await requestWritePermission(explained)).toBe(true);
  expect(explain).toHaveBeenCalledTimes(1);
});

test('photos need leave only before Android 13', async () => {
  await startPhone({ apiLevel: 33 }, ['android.permission.READ_EXTERNAL_STORAGE']);
  expect(await requestPhotoPermission()).toBe(true);
  await startPhone({ apiLevel: 32 }, []);
  expect(await requestPhotoPermission()).toBe(false);
});

test('iOS asks by itself; only the microphone is looked up', async () => {
  await startPhone({ os: 'ios', apiLevel: 0 }, ['camera', 'microphone']);
  expect(await requestCameraPermission(explained)).toBe(true);
  expect(explain).not.toHaveBeenCalled();
  expect(await checkMultiplePermission()).toBe(false);
});

test('a new iPhone is asked for the microphone', async () => {
  await startPhone({ os: 'ios', apiLevel: 0 }, []);
  expect(await checkMultiplePermission()).toBe(false);
  expect(await requestMicPermission()).toBe(true);
  expect(await checkMultiplePermission()).toBe(true);
});
