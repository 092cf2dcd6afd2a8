import { bytesToHex } from '@noble/hashes/utils.js';
import { randomBytes } from '@platform/randomBytes';

type Text = string | null | undefined;

/**
 * Reverses the bytes of an identifier, because locks send them in reverse order. Returns an empty string if
 * it doesn't have 16 digits.
 */
export function getNormalUidString(uid: string): string {
  return uid.length === 16 ? (uid.match(/../g) ?? []).reverse().join('') : '';
}

// URLs

const WEB_ADDRESS =
  /^((https|http|ftp):\/\/)?(([\w_!~*'().&=+$%-]+: )?[\w_!~*'().&=+$%-]+@)?(([0-9]{1,3}\.){3}[0-9]{1,3}|(localhost)|([\w_!~*'()-]+\.)*\w+\.[a-zA-Z]{1,6})(:[0-9]{1,5})?((\/?)|(\/[\w_!~*'().;?:@&=+$,%#-]+)+\/?)$/i;

export function checkUrl(text: Text): boolean {
  if (!text) {
    return false;
  }
  try {
    return WEB_ADDRESS.test(encodeURI(text));
  } catch {
    // encodeURI throws for half a surrogate pair.
    return false;
  }
}

/**
 * Parses the query of a URL. If a name occurs several times, its value is an array. A fragment counts as part
 * of the last value.
 */
export function parseURLParams(url = ''): Record<string, string | string[]> {
  // Without a prototype, because names from scanned codes could clash with its members.
  const params: Record<string, string | string[]> = Object.create(null);
  const parts = url.split('?')[1]?.split('&').filter(Boolean) ?? [];
  for (const part of parts) {
    const [name = '', value = ''] = part.split('=').map(decodeOrNull);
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

export function phoneMask(text: Text): string {
  return (text ?? '').replace(/(\d{3})\d{4}(\d{4})/, '$1****$2');
}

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

/** UUID version 4. */
export function uuid(): string {
  const bytes = randomBytes(16);
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  return bytesToHex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** Accepts mobile phone numbers of mainland China without the country code. */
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

/** Formats an amount in fen as yuan. */
export function formatMoney(amount: number): string {
  return (amount / 100).toFixed(2);
}

export function getFileName(path: unknown): string {
  return typeof path === 'string' ? path.slice(path.lastIndexOf('/') + 1) : '';
}

/** Returns the second number of a version such as "1.12.3", or 0 if it has none. */
export function getLockMiddleVersion(version = ''): number {
  return Number.parseInt(version.split('.')[1] ?? '0', 10);
}
