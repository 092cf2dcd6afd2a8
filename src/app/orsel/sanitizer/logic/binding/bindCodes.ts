import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { formatMacAddress } from '@orsel/devices/deviceState';
import { settings } from '@orsel/foundation/settings';
import type { BindData } from './BindData';

// QR codes for adding sanitizers. A sanitizer's own code is a URL of the platform. The general code, such as
// `MOVA$01$…$mac=7C2A3100A001`, has the same format for all kinds of devices. Anyone can print such a code,
// so its values are validated.

const ADDRESS_LENGTH = 12;
const KEY_LENGTH = 32;

const [, platformHost = ''] = settings.platformDomainUrl.split('//');

/** True for a sanitizer's own code, false for the general code. */
export function isSanitizerCode(text: string): boolean {
  const [, host = ''] = /^https?:\/\/([\w.-]+)(?:[/?#:]|$)/i.exec(text) ?? [];
  return `.${host.toLowerCase()}`.endsWith(`.${platformHost}`);
}

/**
 * Parses `https://…?t=11709251200?mac=7C2A3100A001?key=…`. Each field begins with a question mark. The first
 * digit of `t` is 1 if the sanitizer is already in use, the others are the time of its first use.
 */
export function readSanitizerCode(text: string): BindData {
  const fields = text.split('?');
  const field = (name: string) =>
    fields.findLast((one) => one.startsWith(`${name}=`))?.slice(name.length + 1) ?? '';
  const [isActive = '', ...time] = field('t');
  return {
    deviceMac: formatMacAddress(parseHex(field('mac'), ADDRESS_LENGTH)),
    localAuthKey: parseHex(field('key'), KEY_LENGTH),
    isActive: parseWholeNumber(isActive) ?? 0,
    activeTime: parseWholeNumber(time.join('')),
  };
}

/**
 * Only the last field of the general code identifies the sanitizer, by its address or bar code. Returns
 * undefined if the cloud doesn't know the bar code.
 */
export async function readGeneralCode(text: string): Promise<BindData | undefined> {
  const field = text.split('$').at(-1) ?? '';
  // Skips `mac=` or `BAR=`.
  const value = field.slice(4);
  if (field.startsWith('mac=') && value) {
    return toBindData(value);
  }
  if (field.startsWith('BAR=') && value) {
    // The cloud expects each digit with a leading zero.
    const barCode = [...value].map((digit) => `0${digit}`).join('');
    const { data } = await SANITIZER_API.SANITIZER_GET_DETAIL_BY_BARCODE({ barCode });
    return data.macAddr === null ? undefined : toBindData(data.macAddr);
  }
  throw new Error('The QR code contains no sanitizer');
}

const toBindData = (address: string): BindData => ({
  deviceMac: formatMacAddress(parseHex(address, ADDRESS_LENGTH)),
  localAuthKey: '',
  isActive: 0,
});

/** Returns `text` in upper case. Throws unless `text` is empty or has exactly `length` hex digits. */
function parseHex(text: string, length: number): string {
  if (text && !(text.length === length && /^[\da-f]+$/i.test(text))) {
    throw new Error(`The QR code contains a value without ${length} hex digits`);
  }
  return text.toUpperCase();
}

const parseWholeNumber = (digits: string) => (/^\d+$/.test(digits) ? Number(digits) : undefined);
