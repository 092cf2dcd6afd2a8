const HIDDEN = '***';

/** Names of values that must not appear in the log. Case-insensitive. */
const secretNames = [
  String.raw`\w{0,30}(?:pwd|passw(?:or)?d|secret|token|ticket|totp|seed|credential|session_?id)\w{0,30}`,
  String.raw`\w{0,30}(?:aes|auth|private|restored?|temp|unlock)_?key`,
  String.raw`\w{0,30}(?:captcha|login|pass|random|restore|sms|verify)_?code`,
  String.raw`authorization|pass|sid|rand|sign|\w{0,30}signature`,
].join('|');

const secretName = new RegExp(`^(?:${secretNames})$`, 'i');

/**
 * A secret's name and value inside a string: JSON, a URL query, or "token -> abc". "code" counts only with
 * six or more digits, like an SMS code. Shorter numbers are error codes.
 */
const namedSecret = new RegExp(
  [
    String.raw`\b((?:${secretNames}|code(?=\W+\d{6}))\\*["']?\s*(?::|=|->)\s*)`,
    // The value: in quotes, in the escaped quotes of nested JSON, or without quotes.
    String.raw`("(?:[^"\\]|\\.)*"|\\+"[^"]*"|[^\s"'\\&,;)}\]]+)`,
  ].join(''),
  'gi',
);

/** Finds the name in a log argument such as "token -> ", which announces the next argument. */
const trailingName = /(\w+)\W*$/;

/**
 * Replacer for `JSON.stringify`. Replaces passwords, tokens and keys with asterisks, based on their names.
 */
export function hideSecrets(name: string, value: unknown): unknown {
  if (isSecret(name, value)) {
    return HIDDEN;
  }
  return typeof value === 'string' ? value.replace(namedSecret, `$1${HIDDEN}`) : value;
}

/** Hides a secret whose name is the argument before it: `Log('token -> ', token)`. */
export function hideSecretArguments(values: readonly unknown[]): unknown[] {
  return values.map((value, index) => {
    const previous = values[index - 1];
    // Searches only the end, because the pattern is slow on long texts.
    const name =
      typeof previous === 'string' ? trailingName.exec(previous.slice(-40))?.[1] : undefined;
    return name && isSecret(name, value) ? HIDDEN : value;
  });
}

function isSecret(name: string, value: unknown): boolean {
  const isPlainValue = typeof value === 'string' || typeof value === 'number' || isBytes(value);
  return (
    isPlainValue && (secretName.test(name) || (name === 'code' && /^\d{6,}$/.test(String(value))))
  );
}

function isBytes(value: unknown): boolean {
  return ArrayBuffer.isView(value) || (Array.isArray(value) && typeof value[0] === 'number');
}
