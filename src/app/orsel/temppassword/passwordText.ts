import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';

/** A password as it is read out and typed: in groups of four, each with a gap behind it. */
export const groupDigits = (password: string) => password.replace(/.{1,4}/g, '$&  ');

/** Whether a row of the history stands for this password. The row has only its ends. */
export function isPasswordOf({ tempPwd }: TempPwdRow, password: string): boolean {
  const [beginning = '', end = ''] = tempPwd.split(/\*+/);
  return password.startsWith(beginning) && password.endsWith(end);
}

export const createdMessage = (lockName: string) => `门锁“${lockName}”的临时开锁密码已创建`;
