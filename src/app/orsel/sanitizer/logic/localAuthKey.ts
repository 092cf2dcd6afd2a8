import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { textFromCodeUnits } from '@orsel/foundation/utils/codeUnits';

/** Fetches the secret that a sanitizer shares with its users' phones: 16 bytes as hex text. */
export async function fetchLocalAuthKey({ sn, deviceModel }: CardDeviceInfoModel): Promise<string> {
  const [{ data: detail }, { data: license }] = await Promise.all([
    SANITIZER_API.SANITIZER_DETAIL_INFO({ sn, deviceModel }),
    SANITIZER_API.SANITIZER_AUTH_DETAIL_INFO({ sn, deviceModel }),
  ]);
  const key = await new QEVManager().decryptDataWithAuthKey(
    license.licToken,
    detail.localKeyCiphertext,
  );
  return textFromCodeUnits(base64ToArrayBuffer(key));
}
