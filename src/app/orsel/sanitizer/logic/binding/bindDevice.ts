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
    readonly deviceModel: string;
    readonly nickname: string;
  };

/** 1 January 2022 in China. No sanitizer was in use before that date. */
const MIN_ACTIVE_TIME_MS = 1_640_966_400_000;

/**
 * Adds a sanitizer to the account. Encrypts the sanitizer's own key with a new key pair, for which the user
 * gets a license.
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
    // The label is new, so if the cloud knows it, the request has succeeded.
    return data.remoteUnlockKeyLabel === remoteUnlockKeyLabel;
  });
}

/**
 * Returns milliseconds. The sanitizer's clock may be wrong, so implausible times are replaced with the
 * earliest valid one.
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
