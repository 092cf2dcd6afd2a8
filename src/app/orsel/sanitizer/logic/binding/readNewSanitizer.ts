import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { BleConstant as ble } from '../BleConstant';
import { authenticateForBinding, requestRandomCode } from '../bluetooth/authentication';
import { requestOverBle, retryOnTimeout } from '../bluetooth/requestOverBle';
import type { BindData } from './BindData';
import type { NewSanitizer } from './bindDevice';

/** Milliseconds for all answers together, from the first question on. */
const HANDSHAKE_TIMEOUT_MS = 15_000;
/** Some sanitizers miss the first question on a fresh link. */
const FIRST_REQUEST_TIMEOUTS_MS = [2000, HANDSHAKE_TIMEOUT_MS - 2000];

/** What a sanitizer without a code tells itself, to whoever stands before it. */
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

/**
 * Asks the sanitizer at the other end of the link for all that the cloud wants to know of it, once the
 * phone has shown that it has the right key. A code may tell the key; else the sanitizer does.
 */
export async function readNewSanitizer(
  code: BindData,
  profile: DeviceProfile,
): Promise<NewSanitizer> {
  const end = Date.now() + HANDSHAKE_TIMEOUT_MS;
  const timeLeft = () => end - Date.now();
  const isKeyKnown = code.localAuthKey !== '';
  const { localAuthKey, isActive, activeTime, hadBond } = isKeyKnown
    ? code
    : await readBindData(code.deviceMac);
  const randomCode = await requestRandomCode(isKeyKnown ? FIRST_REQUEST_TIMEOUTS_MS : [timeLeft()]);
  await authenticateForBinding(randomCode, localAuthKey, timeLeft());
  const question = { timeoutMs: timeLeft() };
  const { vkmSn } = await requestOverBle(
    ble.CMD_GET_DEVICE_INFO,
    ble.CMD_GET_DEVICE_INFO_ACK,
    question,
  );
  return {
    ...{ vkmSn, localAuthKey, isActive, activeTime, hadBond },
    // The catalogue's names, which are those that the profiles go by.
    deviceModel: profile.DeviceModel ?? '',
    nickname: getLocalizedField(profile, 'ProductName') ?? '',
  };
}
