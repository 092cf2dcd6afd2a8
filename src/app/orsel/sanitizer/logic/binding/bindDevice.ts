import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import { arrayBufferToBase64 } from '@orsel/foundation/utils/base64';
import { toCodeUnits } from '@orsel/foundation/utils/codeUnits';
import { serverTime } from '@platform/serverTime';
import type { FactoryParameters } from '../records/FactoryParameters';
import type { BindData } from './BindData';

/** What the cloud gets to know of a new sanitizer. */
export type NewSanitizer = Pick<FactoryParameters, 'vkmSn'> &
  Omit<BindData, 'deviceMac'> & {
    /** As the catalogue writes it. */
    readonly deviceModel: string;
    readonly nickname: string;
  };

/** Before that day no sanitizer was in use: the first of January 2022 in China. */
const MIN_ACTIVE_TIME_MS = 1_640_966_400_000;

/**
 * Puts a sanitizer into the account. Its key goes to the cloud under a new key of the key service, for
 * which the user gets a licence. `licenseFor` writes the request for that. Until the cloud is asked to
 * bind it, `signal` can call it off.
 */
export async function bindDevice(
  sanitizer: NewSanitizer,
  createLicenseRequest: (authKeyLabel: string, userKeyLabel: string) => string,
  signal?: AbortSignal,
) {
  const { vkmSn, deviceModel, nickname, localAuthKey, hadBond } = sanitizer;
  const keys = new QEVManager();
  const userKeyLabel = Config.getInstance().getUserKeyLabel() ?? '';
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
      // The digits, not the bytes that they stand for.
      arrayBufferToBase64(toCodeUnits(localAuthKey)),
    ),
    licToken: await keys.issueAuthKeyLicense(
      createLicenseRequest(remoteUnlockKeyLabel, userKeyLabel),
      userKeyLabel,
    ),
    ...(hadBond === undefined
      ? { activeTime: toActiveTime(sanitizer) }
      : { firstBindStatus: hadBond === 0 }),
  };
  if (signal?.aborted) {
    throw new Error('Called off');
  }
  await verifyOnFailure<unknown>(SANITIZER_API.SANITIZER_BIND(request), async () => {
    const { data } = await SANITIZER_API.SANITIZER_DETAIL_INFO({ sn: vkmSn, deviceModel });
    // Made for this very order.
    return data.remoteUnlockKeyLabel === remoteUnlockKeyLabel;
  });
}

/** In milliseconds. A clock that was never set tells nonsense. */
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
