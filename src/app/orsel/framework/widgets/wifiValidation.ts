// The messages are always in Chinese, like the screen that shows them.

/** A D1 lock accepts neither a longer name nor a longer password. */
const MAX_LENGTH = 31;
const MIN_PASSWORD_LENGTH = 8;

/** Returns the length of the name. Chinese characters, and all others from U+0391 to U+FFE5, count as two. */
const lengthOf = (name: string) => name.length + (name.match(/[\u0391-\uFFE5]/g)?.length ?? 0);

/** Returns an error message if a D1 lock can't join a network with this name. */
export function validateWifiName(name: string): string | undefined {
  if (name === '') {
    return 'Wi-Fi 名称不能为空';
  }
  if (lengthOf(name) > MAX_LENGTH) {
    return 'Wi-Fi 名称长度不能大于 31 位';
  }
  return /["\\/:[\]{}]/.test(name) ? 'Wi-Fi 名称中存在非法字符' : undefined;
}

/** Validates the password of a secured network that the lock has found. */
export function validateWifiPassword(password: string): string | undefined {
  if (password === '') {
    return '请输入 Wi-Fi 密码';
  }
  if (password.length < MIN_PASSWORD_LENGTH) {
    return 'Wi-Fi 密码长度不能小于 8 位';
  }
  return validateWifiPasswordMaxLength(password);
}

/**
 * Checks only the maximum length. For networks that the lock hasn't found: the app doesn't know whether they
 * are secured, so the password can be short or empty.
 */
export const validateWifiPasswordMaxLength = (password: string): string | undefined =>
  password.length > MAX_LENGTH ? 'Wi-Fi 密码长度不能大于 31 位' : undefined;
