import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import { arrayBufferToBase64 } from '@orsel/foundation/utils/base64';
import { toCodeUnits } from '@orsel/foundation/utils/codeUnits';
import { serverTime } from '@platform/serverTime';
import type { FactoryParameters } from '../records/FactoryParameters';
import type { BindData } from './BindData';

/** The data that the cloud needs to bind a sanitizer. */
export type NewSanitizer = Pick<FactoryParameters, 'vkmSn'> &
  Omit<BindData, 'deviceMac'> & {
    /** From the device profile. */
    readonly deviceModel: string;
    readonly nickname: string;
  };

/** 1 January 2022 in China. No sanitizer was in use before. */
const MIN_ACTIVE_TIME_MS = 1_640_966_400_000;

/**
 * Adds a sanitizer to the account. The key service creates a key pair for it. The sanitizer's own key is
 * encrypted with the public key, and the user gets a license to decrypt it.
 * `signal` has no effect after the bind request has been sent.
 */
export async function bindDevice(
  sanitizer: NewSanitizer,
  buildLicenseRequest: (authKeyLabel: string, userKeyLabel: string) => string,
  signal?: AbortSignal,
) {
  const { vkmSn, deviceModel, nickname, localAuthKey, hadBond } = sanitizer;
  const keys = new QEVManager();
  const userKeyLabel = Config.getInstance().getUserKeyLabel() ?? '';
  // The cloud calls the new key pair `remoteUnlock…`, as for locks.
  const remoteUnlockKeyLabel = await keys.createAuthKey(userKeyLabel);
  const remoteUnlockPubKey = await keys.getAuthKeyPublicKey(remoteUnlockKeyLabel);
  const request = {
    sn: vkmSn,
    deviceModel,
    nickname,
    remoteUnlockKeyLabel,
    remoteUnlockPubKey,
    localKeyCiphertext: await keys.encryptDataWithPublicKey(
      remoteUnlockPubKey,
      // Encodes the hex digits as text, not the bytes that they represent.
      arrayBufferToBase64(toCodeUnits(localAuthKey)),
    ),
    licToken: await keys.issueAuthKeyLicense(
      buildLicenseRequest(remoteUnlockKeyLabel, userKeyLabel),
      userKeyLabel,
    ),
    // Without `hadBond`, the cloud needs the time of the first use instead.
    ...(hadBond === undefined
      ? { activeTime: toActiveTime(sanitizer) }
      : { firstBindStatus: hadBond === 0 }),
  };
  if (signal?.aborted) {
    throw new Error('Cancelled');
  }
  await verifyOnFailure<unknown>(SANITIZER_API.SANITIZER_BIND(request), async () => {
    const { data } = await SANITIZER_API.SANITIZER_DETAIL_INFO({ sn: vkmSn, deviceModel });
    // Only this request contains the new label. If the cloud knows the label, the request has succeeded.
    return data.remoteUnlockKeyLabel === remoteUnlockKeyLabel;
  });
}

/**
 * Returns milliseconds. Replaces implausible times with the earliest valid one: those after today, and those
 * from a clock that was never set.
 */
export function toActiveTime({
  isActive,
  activeTime = Number.NaN,
}: Pick<NewSanitizer, 'isActive' | 'activeTime'>): number {
  const time = activeTime * 1000;
  const isPlausible =
    isActive === 1 &&
    time >= MIN_ACTIVE_TIME_MS &&
    time <= new Date(serverTime()).setHours(24, 0, 0, -1);
  return isPlausible ? time : MIN_ACTIVE_TIME_MS;
}
