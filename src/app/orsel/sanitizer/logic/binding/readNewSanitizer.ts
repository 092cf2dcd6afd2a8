import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { BleConstant as ble } from '../BleConstant';
import { authenticateForBinding, requestRandomCode } from '../bluetooth/authentication';
import { requestOverBle, retryOnTimeout } from '../bluetooth/requestOverBle';
import type { BindData } from './BindData';
import type { NewSanitizer } from './bindDevice';

const HANDSHAKE_TIMEOUT_MS = 15_000;
/** Some sanitizers miss the first request on a new connection, so it is repeated after two seconds. */
const FIRST_REQUEST_TIMEOUTS_MS = [2000, HANDSHAKE_TIMEOUT_MS - 2000];

export async function readBindData(deviceMac: string, signal?: AbortSignal): Promise<BindData> {
  const { localAuthKey, isActive, activeTime, hadBond } = await retryOnTimeout(
    FIRST_REQUEST_TIMEOUTS_MS,
    (timeoutMs) =>
      requestOverBle(ble.CMD_GET_AUTH_INFO, ble.CMD_GET_AUTH_INFO_ACK, {
        timeoutMs,
        signal,
      }),
  );
  return { deviceMac, localAuthKey, isActive, activeTime, hadBond };
}

/** Authenticates with the connected sanitizer and reads the data that the cloud needs to bind it. */
export async function readNewSanitizer(
  bindData: BindData,
  profile: DeviceProfile,
): Promise<NewSanitizer> {
  const deadline = Date.now() + HANDSHAKE_TIMEOUT_MS;
  const timeLeft = () => deadline - Date.now();
  const hasKey = bindData.localAuthKey !== '';
  const { localAuthKey, isActive, activeTime, hadBond } = hasKey
    ? bindData
    : await readBindData(bindData.deviceMac);
  // With a key from the QR code, this is the first request on the connection, so it may have to be repeated.
  const randomCode = await requestRandomCode(hasKey ? FIRST_REQUEST_TIMEOUTS_MS : [timeLeft()]);
  await authenticateForBinding(randomCode, localAuthKey, timeLeft());
  const options = { timeoutMs: timeLeft() };
  const { vkmSn } = await requestOverBle(
    ble.CMD_GET_DEVICE_INFO,
    ble.CMD_GET_DEVICE_INFO_ACK,
    options,
  );
  return {
    vkmSn,
    localAuthKey,
    isActive,
    activeTime,
    hadBond,
    // The sanitizer itself reports only the first six characters of its model.
    deviceModel: profile.DeviceModel ?? '',
    nickname: getLocalizedField(profile, 'ProductName') ?? '',
  };
}
