import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { orPresent } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import { arrayBufferToBase64 } from '@orsel/foundation/utils/base64';
import { codeUnits } from '@orsel/foundation/utils/codeUnits';
import { trueTime } from '@platform/serverTime';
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
const EARLIEST = 1_640_966_400_000;

/**
 * Puts a sanitizer into the account. Its key goes to the cloud under a new key of the key service, for
 * which the user gets a licence. `licenseFor` writes the request for that. Until the cloud is asked to
 * bind it, `signal` can call it off.
 */
export async function bindDevice(
  sanitizer: NewSanitizer,
  licenseFor: (authKeyLabel: string, userKeyLabel: string) => string,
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
      arrayBufferToBase64(codeUnits(localAuthKey)),
    ),
    licToken: await keys.issueAuthKeyLicense(
      licenseFor(remoteUnlockKeyLabel, userKeyLabel),
      userKeyLabel,
    ),
    ...(hadBond === undefined
      ? { activeTime: activeTimeOf(sanitizer) }
      : { firstBindStatus: hadBond === 0 }),
  };
  if (signal?.aborted) {
    throw new Error('Called off');
  }
  await orPresent<unknown>(SANITIZER_API.SANITIZER_BIND(request), async () => {
    const { data } = await SANITIZER_API.SANITIZER_DETAIL_INFO({ sn: vkmSn, deviceModel });
    // Made for this very order.
    return data.remoteUnlockKeyLabel === remoteUnlockKeyLabel;
  });
}

/** In milliseconds. A clock that was never set tells nonsense. */
export function activeTimeOf({
  isActive,
  activeTime = Number.NaN,
}: Pick<NewSanitizer, 'isActive' | 'activeTime'>): number {
  const time = activeTime * 1000;
  const isPlausible =
    isActive === 1 && time >= EARLIEST && time <= new Date(trueTime()).setHours(24, 0, 0, -1);
  return isPlausible ? time : EARLIEST;
}
