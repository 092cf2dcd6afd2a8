import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { parseURLParams } from '@orsel/foundation/utils/StringUtils';
import type { ParamsOf } from '@orsel/framework/routes';
import type { ScanError } from './scanErrors';

type WebPage = ParamsOf<'generalWebviewPage'>;

const { ACTIVATE_URL, BLE_PAIRING_URL, LUMORA_APP } = CONSTANT.APP_DEVELOPER;
const { ACTIVATE_DEVICE, DEACTIVATE_DEVICE, BLE_PAIRING } = CONSTANT.WEB_VIEW_TYPE;

/**
 * Returns the web page for a code, or an error if the code is incomplete or for another app. Undefined for
 * codes without a web page.
 */
export function pageForCode(code: string): WebPage | ScanError | undefined {
  const startsWithAny = (...urls: string[]) => urls.some((url) => code.startsWith(url));
  if (startsWithAny(ACTIVATE_URL.ACTIVATE, ACTIVATE_URL.ACTIVATE_C)) {
    return activationPage(ACTIVATE_DEVICE, code);
  }
  if (startsWithAny(ACTIVATE_URL.REVERSE_ACTIVATE, ACTIVATE_URL.REVERSE_ACTIVATE_C)) {
    return activationPage(DEACTIVATE_DEVICE, code);
  }
  return startsWithAny(BLE_PAIRING_URL.BLE_PAIRING) ? pairingPage(code) : undefined;
}

function activationPage(type: number, code: string): WebPage | ScanError {
  const { sn, rand, sign } = parseFields(code);
  return [sn, rand, sign].some(CommonUtils.isEmpty) ? 'incomplete' : { type, sn, rand, sign };
}

function pairingPage(code: string): WebPage | ScanError {
  const { appId, ...extraParams } = parseFields(code);
  if (appId !== LUMORA_APP.APPID) {
    return 'otherApp';
  }
  const { v, name, mac, model, key } = extraParams;
  return [v, name, mac, model, key].some(CommonUtils.isEmpty)
    ? 'incompletePairing'
    : { type: BLE_PAIRING, extraParams };
}

const parseFields = (code: string): Readonly<Record<string, string>> =>
  Object.fromEntries(
    Object.entries(parseURLParams(code)).map(([name, value]) => [name, String(value)]),
  );
