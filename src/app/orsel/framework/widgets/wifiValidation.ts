// The messages are always in Chinese, like the screen that shows them.

/** Maximum length that a D1 lock accepts for the name and the password. */
const MAX_LENGTH = 31;
const MIN_PASSWORD_LENGTH = 8;

/** Returns the length of the name. A Chinese character counts as two, and so do all others in this range. */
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
  return validateWifiPasswordLength(password);
}

/**
 * Validates the password of a network that the lock hasn't found. It can be short or empty, because the app
 * doesn't know whether the network is secured.
 */
export const validateWifiPasswordLength = (password: string): string | undefined =>
  password.length > MAX_LENGTH ? 'Wi-Fi 密码长度不能大于 31 位' : undefined;
