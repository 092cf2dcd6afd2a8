import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { formatMacAddress } from '@orsel/devices/deviceState';
import { settings } from '@orsel/foundation/settings';
import type { BindData } from './BindData';

// The QR codes by which sanitizers are added: an address on the platform's host, or the general device
// code. Anybody can print one, so what they hold is looked at before it is used.

const ADDRESS_LENGTH = 12;
const KEY_LENGTH = 32;

/** The platform without its scheme; its pages lie on this host and on those below it. */
const [, platform = ''] = settings.platformDomainUrl.split('//');

/** Whether it is the sanitizer's own code, and not the general one. */
export function isSanitizerCode(text: string): boolean {
  const [, host = ''] = /^https?:\/\/([\w.-]+)(?:[/?#:]|$)/i.exec(text) ?? [];
  return `.${host.toLowerCase()}`.endsWith(`.${platform}`);
}

/** `…?t=11709251200?mac=7C2A3100A001?key=…`: each field begins with a question mark. */
export function readSanitizerCode(text: string): BindData {
  const fields = text.split('?');
  const field = (name: string) =>
    fields.findLast((one) => one.startsWith(`${name}=`))?.slice(name.length + 1) ?? '';
  const [active = '', ...time] = field('t');
  return {
    deviceMac: formatMacAddress(hexDigits(field('mac'), ADDRESS_LENGTH)),
    localAuthKey: hexDigits(field('key'), KEY_LENGTH),
    isActive: wholeNumber(active) ?? 0,
    activeTime: wholeNumber(time.join('')),
  };
}

/** Only the last field tells which sanitizer it is. Nothing when the cloud doesn't know it. */
export async function readGeneralCode(text: string): Promise<BindData | undefined> {
  const field = text.split('$').at(-1) ?? '';
  const value = field.slice(4);
  if (field.startsWith('mac=') && value) {
    return toBindData(value);
  }
  if (field.startsWith('BAR=') && value) {
    const barCode = [...value].map((digit) => `0${digit}`).join('');
    const { data } = await SANITIZER_API.SANITIZER_GET_DETAIL_BY_BARCODE({ barCode });
    return data.macAddr === null ? undefined : toBindData(data.macAddr);
  }
  throw new Error('The code names no sanitizer');
}

const toBindData = (address: string): BindData => ({
  deviceMac: formatMacAddress(hexDigits(address, ADDRESS_LENGTH)),
  localAuthKey: '',
  isActive: 0,
});

/** Upper case. A value may be missing, but not be something else. */
function hexDigits(text: string, length: number): string {
  if (text && !(text.length === length && /^[\da-f]+$/i.test(text))) {
    throw new Error(`The code holds a value that is not ${length} hex digits`);
  }
  return text.toUpperCase();
}

const wholeNumber = (digits: string) => (/^\d+$/.test(digits) ? Number(digits) : undefined);
