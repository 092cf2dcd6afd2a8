import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { parseURLParams } from '@orsel/foundation/utils/StringUtils';
import type { ParamsOf } from '@orsel/framework/routes';
import type { Refusal } from './scanErrors';

type WebPage = ParamsOf<'generalWebviewPage'>;

const { ACTIVATE_URL, BLE_PAIRING_URL, LUMORA_APP } = CONSTANT.APP_DEVELOPER;
const { ACTIVATE_DEVICE, DEACTIVATE_DEVICE, BLE_PAIRING } = CONSTANT.WEB_VIEW_TYPE;

/** The platform's page for which a code stands, or why it can't be opened; nothing for other codes. */
export function pageForCode(code: string): WebPage | Refusal | undefined {
  const leadsTo = (...addresses: string[]) => addresses.some((one) => code.startsWith(one));
  if (leadsTo(ACTIVATE_URL.ACTIVATE, ACTIVATE_URL.ACTIVATE_C)) {
    return activation(ACTIVATE_DEVICE, code);
  }
  if (leadsTo(ACTIVATE_URL.REVERSE_ACTIVATE, ACTIVATE_URL.REVERSE_ACTIVATE_C)) {
    return activation(DEACTIVATE_DEVICE, code);
  }
  return leadsTo(BLE_PAIRING_URL.BLE_PAIRING) ? pairing(code) : undefined;
}

function activation(type: number, code: string): WebPage | Refusal {
  const { sn, rand, sign } = fieldsOf(code);
  return [sn, rand, sign].some(CommonUtils.isEmpty) ? 'incomplete' : { type, sn, rand, sign };
}

function pairing(code: string): WebPage | Refusal {
  const { appId, ...extraParams } = fieldsOf(code);
  if (appId !== LUMORA_APP.APPID) {
    return 'otherApp';
  }
  const { v, name, mac, model, key } = extraParams;
  return [v, name, mac, model, key].some(CommonUtils.isEmpty)
    ? 'incompletePairing'
    : { type: BLE_PAIRING, extraParams };
}

const fieldsOf = (code: string): Readonly<Record<string, string>> =>
  Object.fromEntries(
    Object.entries(parseURLParams(code)).map(([name, value]) => [name, String(value)]),
  );
