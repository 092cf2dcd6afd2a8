import { Log_W } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { microphone } from '@platform/audio';
import { device } from '@platform/device';
import { PermissionModule } from '@platform/native/PermissionModule';
import { hasPermission, requestPermissions } from '@platform/permissions';

// Each function resolves to true if the permission is granted, and never rejects.
// Most of them always resolve to true on iOS, which prompts the user when the app first uses the feature.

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

/**
 * API level. Since Android 12, Bluetooth has its own permissions. Older versions require the location
 * permission.
 */
export const ANDROID_12 = 31;
/** API level. Since Android 13, the photo library needs no permission. */
const ANDROID_13 = 33;
/** API level. Android 10 is the last version that requires a permission to write to shared storage. */
const ANDROID_10 = 29;

/** Explains the permission to the user. Called only if the system is about to prompt for it. */
type ShowRationale = () => void;

interface Options {
  callShowAuthPopup?: ShowRationale;
}

/** For Android 12 (API level 31) and newer. */
export const requestBlePermissionAPI31 = () => request(ble);

/** `…ByCallback`: also explains the permission to the user. */
export const requestBlePermissionAPI31ByCallback = (showRationale?: ShowRationale) =>
  requestWithRationale(ble, showRationale);

export const requestBleConnectPermission = () =>
  device.apiLevel >= ANDROID_12 ? request(ble) : request(location);

export const hasBleConnectPermission = async () =>
  isiOS() || falseOnError(() => hasAll(device.apiLevel >= ANDROID_12 ? ble : location));

export const requestBleAdvertisePermission = async () =>
  device.apiLevel < ANDROID_12 || request(ble);

export const requestBleAdvertisePermissionByCallback = async (showRationale?: ShowRationale) =>
  device.apiLevel < ANDROID_12 || requestWithRationale(ble, showRationale);

export const requestLocationPermission = () => request(location);

export const requestLocationPermissionByCallback = ({ callShowAuthPopup }: Options) =>
  requestWithRationale(location, callShowAuthPopup);

export const requestWritePermission = async ({ callShowAuthPopup }: Options) =>
  device.apiLevel > ANDROID_10 || requestWithRationale(storage, callShowAuthPopup);

/** For reading and saving photos. On iOS, `hasPhotoPermission` prompts the user. */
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

/** For any use of the camera. Unlike `requestCameraPermission`, also prompts on iOS. */
export const requestScanPermission = (options: Options) =>
  isiOS()
    ? falseOnError(() => PermissionModule.hasCamarePermission())
    : requestCameraPermission(options);

/** Also prompts on iOS, which doesn't prompt for the microphone when a video call starts. */
export const requestMicPermission = () =>
  isiOS() ? falseOnError(() => microphone.requestPermission()) : request(recording);

/** Like `requestMicPermission`, but also explains the permission to the user on Android. */
export const requestMicPermissionV2 = ({ callShowAuthPopup }: Options) =>
  isiOS() ? requestMicPermission() : requestWithRationale(recording, callShowAuthPopup);

/** Despite the name, checks only the microphone permission. */
export const checkMultiplePermission = () =>
  falseOnError(() => (isiOS() ? PermissionModule.hasMicrophonePermission() : hasAll(recording)));

/** Requests access to files and to the location. */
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
  const results = await requestPermissions(permissions);
  return permissions.every((name) => results[name] === 'granted');
}

async function falseOnError(getPermission: () => Promise<boolean>): Promise<boolean> {
  try {
    return await getPermission();
  } catch (error) {
    Log_W('A permission could not be checked', error);
    return false;
  }
}
