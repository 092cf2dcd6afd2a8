import { Log_W } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { microphone } from '@platform/audio';
import { device } from '@platform/device';
import { PermissionModule } from '@platform/native/PermissionModule';
import { hasPermission, requestPermissions } from '@platform/permissions';

// Each function tells whether the user allows something, and never fails. iOS asks by itself when
// the app first uses a thing; whoever needs to know before asks PermissionModule.

const androidPermissions = (...names: string[]) =>
  names.map((name) => `android.permission.${name}`);

const ble = androidPermissions('BLUETOOTH_SCAN', 'BLUETOOTH_ADVERTISE', 'BLUETOOTH_CONNECT');
const location = androidPermissions(
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'ACCESS_NETWORK_STATE',
);
const storage = androidPermissions('WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE');
const camera = androidPermissions('CAMERA');
const recording = androidPermissions('RECORD_AUDIO');

/** Bluetooth has permissions of its own from here on; before, it goes with the location. */
export const ANDROID_12 = 31;
/** From here on the phone's own picker opens its photos, and each app may add to them. */
const ANDROID_13 = 33;
/** The last one on which the app needs leave to reach the shared storage. */
const ANDROID_10 = 29;

/** Shows the user what a permission is for. Called before the phone asks, and only if it asks. */
type ShowRationale = () => void;

interface Options {
  callShowAuthPopup?: ShowRationale;
}

// Bluetooth

export const requestBlePermissionAPI31 = () => request(ble);

export const requestBlePermissionAPI31ByCallback = (showRationale?: ShowRationale) =>
  requestWithRationale(ble, showRationale);

export const requestBleConnectPermission = () =>
  device.apiLevel >= ANDROID_12 ? request(ble) : request(location);

/** The same without asking the user. */
export const hasBleConnectPermission = async () =>
  isiOS() || falseOnError(() => hasAll(device.apiLevel >= ANDROID_12 ? ble : location));

export const requestBleAdvertisePermission = async () =>
  device.apiLevel < ANDROID_12 || request(ble);

export const requestBleAdvertisePermissionByCallback = async (showRationale?: ShowRationale) =>
  device.apiLevel < ANDROID_12 || requestWithRationale(ble, showRationale);

// Location, files, camera and microphone

export const requestLocationPermission = () => request(location);

export const requestLocationPermissionByCallback = ({ callShowAuthPopup }: Options) =>
  requestWithRationale(location, callShowAuthPopup);

export const requestWritePermission = async ({ callShowAuthPopup }: Options) =>
  device.apiLevel > ANDROID_10 || requestWithRationale(storage, callShowAuthPopup);

/** To pick one of the phone's own photos, or to put something among them. */
export async function requestPhotoPermission(): Promise<boolean> {
  if (isiOS()) {
    return falseOnError(() => PermissionModule.hasPhotoPermission());
  }
  return (
    device.apiLevel >= ANDROID_13 ||
    requestWithRationale(androidPermissions('READ_EXTERNAL_STORAGE'))
  );
}

export const requestCameraPermission = ({ callShowAuthPopup }: Options) =>
  requestWithRationale(camera, callShowAuthPopup);

/** The same for what looks through the camera by itself. */
export const requestScanPermission = (options: Options) =>
  isiOS()
    ? falseOnError(() => PermissionModule.hasCamarePermission())
    : requestCameraPermission(options);

/**
 * A call doesn't make an iPhone ask, and its settings show no switch for a microphone that was never asked for.
 */
export const requestMicPermission = () =>
  isiOS() ? falseOnError(() => microphone.requestPermission()) : request(recording);

export const requestMicPermissionV2 = ({ callShowAuthPopup }: Options) =>
  isiOS() ? requestMicPermission() : requestWithRationale(recording, callShowAuthPopup);

/** Whether the app may record. Asks nobody. */
export const checkMultiplePermission = () =>
  falseOnError(() => (isiOS() ? PermissionModule.hasMicrophonePermission() : hasAll(recording)));

// At start

export const requestMultiplePermission = () => request([...storage, ...location]);

export const requestSplashPermission = requestMultiplePermission;

async function request(permissions: string[]): Promise<boolean> {
  return isiOS() || falseOnError(() => requestAll(permissions));
}

async function requestWithRationale(
  permissions: string[],
  showRationale?: ShowRationale,
): Promise<boolean> {
  return (
    isiOS() ||
    falseOnError(async () => {
      if (await hasAll(permissions)) {
        return true;
      }
      showRationale?.();
      return requestAll(permissions);
    })
  );
}

async function hasAll(permissions: string[]): Promise<boolean> {
  return (await Promise.all(permissions.map(hasPermission))).every(Boolean);
}

async function requestAll(permissions: string[]): Promise<boolean> {
  const answers = await requestPermissions(permissions);
  return permissions.every((name) => answers[name] === 'granted');
}

async function falseOnError(ask: () => Promise<boolean>): Promise<boolean> {
  try {
    return await ask();
  } catch (error) {
    Log_W('The phone did not answer about a permission', error);
    return false;
  }
}
