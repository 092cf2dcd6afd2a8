import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';

/** Splits a password into groups of four digits, each followed by two spaces. */
export const groupDigits = (password: string) => password.replace(/.{1,4}/g, '$&  ');

/**
 * Compares a password with a masked one from the history, of which only the first and last digits are
 * visible.
 */
export function matchesMaskedPassword({ tempPwd }: TempPwdRow, password: string): boolean {
  const [beginning = '', end = ''] = tempPwd.split(/\*+/);
  return password.startsWith(beginning) && password.endsWith(end);
}

export const createdMessage = (lockName: string) => `门锁“${lockName}”的临时开锁密码已创建`;
