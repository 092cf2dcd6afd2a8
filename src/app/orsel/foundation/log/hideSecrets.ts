const HIDDEN = '***';

/** The names, in any case, under which something stands that nobody may read in a log. */
const secretNames = [
  String.raw`\w{0,30}(?:pwd|passw(?:or)?d|secret|token|ticket|totp|seed|credential|session_?id)\w{0,30}`,
  String.raw`\w{0,30}(?:aes|auth|private|restored?|temp|unlock)_?key`,
  String.raw`\w{0,30}(?:captcha|login|pass|random|restore|sms|verify)_?code`,
  String.raw`authorization|pass|sid|rand|sign|\w{0,30}signature`,
].join('|');

const secretName = new RegExp(`^(?:${secretNames})$`, 'i');

/**
 * A name with its value inside a text: JSON, the query of an address, or "token -> abc". A "code"
 * may be a failure's or one that came by SMS, which has six digits or more.
 */
const namedSecret = new RegExp(
  [
    String.raw`\b((?:${secretNames}|code(?=\W+\d{6}))\\*["']?\s*(?::|=|->)\s*)`,
    String.raw`("(?:[^"\\]|\\.)*"|\\+"[^"]*"|[^\s"'\\&,;)}\]]+)`,
  ].join(''),
  'gi',
);

/** A name at the end of a text that announces the next value: "token -> ". */
const trailingName = /(\w+)\W*$/;

/**
 * For `JSON.stringify`: puts asterisks in place of passwords, tokens, keys and the like, which it
 * knows by their names. A record under such a name is gone through, not hidden.
 */
export function hideSecrets(name: string, value: unknown): unknown {
  if (isSecret(name, value)) {
    return HIDDEN;
  }
  return typeof value === 'string' ? value.replace(namedSecret, `$1${HIDDEN}`) : value;
}

/** The same for values that stand behind their names as arguments of their own. */
export function hideSecretArguments(values: readonly unknown[]): unknown[] {
  return values.map((value, index) => {
    const before = values[index - 1];
    const name = typeof before === 'string' ? trailingName.exec(before.slice(-40))?.[1] : undefined;
    return name && isSecret(name, value) ? HIDDEN : value;
  });
}

function isSecret(name: string, value: unknown): boolean {
  const readable = typeof value === 'string' || typeof value === 'number' || isBytes(value);
  return readable && (secretName.test(name) || (name === 'code' && /^\d{6,}$/.test(String(value))));
}

function isBytes(value: unknown): boolean {
  return ArrayBuffer.isView(value) || (Array.isArray(value) && typeof value[0] === 'number');
}
