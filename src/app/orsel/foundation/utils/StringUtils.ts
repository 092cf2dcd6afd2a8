import { bytesToHex } from '@noble/hashes/utils.js';
import { randomBytes } from '@platform/randomBytes';

type Text = string | null | undefined;

/** A 16-digit identifier as locks send it: its bytes in reverse order. Its own inverse. */
export function getNormalUidString(uid: string): string {
  return uid.length === 16 ? (uid.match(/../g) ?? []).reverse().join('') : '';
}

// Web addresses

const WEB_ADDRESS =
  /^((https|http|ftp):\/\/)?(([\w_!~*'().&=+$%-]+: )?[\w_!~*'().&=+$%-]+@)?(([0-9]{1,3}\.){3}[0-9]{1,3}|(localhost)|([\w_!~*'()-]+\.)*\w+\.[a-zA-Z]{1,6})(:[0-9]{1,5})?((\/?)|(\/[\w_!~*'().;?:@&=+$,%#-]+)+\/?)$/i;

export function checkUrl(text: Text): boolean {
  if (!text) {
    return false;
  }
  try {
    return WEB_ADDRESS.test(encodeURI(text));
  } catch {
    // Half a surrogate pair can't be encoded, so it stands in no address.
    return false;
  }
}

/**
 * The query of an address. A name that occurs more than once has the list of its values, one
 * without "=" the empty text; what can't be decoded is left out.
 */
export function parseURLParams(url = ''): Record<string, string | string[]> {
  // Scanned text names the members, so there must be no prototype to meet.
  const params: Record<string, string | string[]> = Object.create(null);
  const pieces = url.split('?')[1]?.split('&').filter(Boolean) ?? [];
  for (const piece of pieces) {
    const [name = '', value = ''] = piece.split('=').map(decodeOrNull);
    if (name === null || value === null) {
      continue;
    }
    const known = params[name];
    params[name] = known === undefined ? value : [known, value].flat();
  }
  return params;
}

function decodeOrNull(text: string): string | null {
  try {
    return decodeURIComponent(text);
  } catch {
    return null;
  }
}

// Names, numbers and sizes

/** Hides the middle four digits of the first eleven in a row. */
export function phoneMask(text: Text): string {
  return (text ?? '').replace(/(\d{3})\d{4}(\d{4})/, '$1****$2');
}

/** The first entry of each network name; nameless ones are left out. */
export function uniqWifi<Wifi extends { SSID?: string | null }>(list: readonly Wifi[]): Wifi[] {
  const seen = new Set<string>();
  return list.filter(({ SSID }) => {
    if (!SSID || seen.has(SSID)) {
      return false;
    }
    seen.add(SSID);
    return true;
  });
}

/** A random identifier (UUID version 4). */
export function uuid(): string {
  const bytes = randomBytes(16);
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  return bytesToHex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** A mobile number of mainland China, without its country code. */
export function validatePhoneNumber(text: string): boolean {
  return /^1(3[0-9]|4[01456879]|5[0-35-9]|6[2567]|7[0-8]|8[0-9]|9[0-35-9])\d{8}$/.test(text);
}

export function getfilesize(size: number | null | undefined): string {
  if (!size) {
    return '';
  }
  if (size < 1024) {
    return `${size}B`;
  }
  const power = Math.min(Math.floor(Math.log2(size) / 10), 4);
  return `${(size / 1024 ** power).toFixed(2)}${' KMGT'[power]}`;
}

/** An amount in fen, written in yuan. */
export function formatMoney(amount: number): string {
  return (amount / 100).toFixed(2);
}

export function getFileName(path: unknown): string {
  return typeof path === 'string' ? path.slice(path.lastIndexOf('/') + 1) : '';
}

/** The second number of a dotted version, 0 when there is none. */
export function getLockMiddleVersion(version = ''): number {
  return Number.parseInt(version.split('.')[1] ?? '0', 10);
}
