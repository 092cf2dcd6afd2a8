import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { logUnexpectedError } from '@orsel/foundation/log/logUnexpectedError';
import { Config } from '@orsel/foundation/session/Config';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { KnownPhoneCert } from '../api/responses/account';

/** Makes this the signed-in user's record, now and at the next start. */
export function setUserInfo(user: UserInfo): void {
  Config.getInstance().setUserInfo(user);
  const account = CommonUtils.encryptAccount(user.account) ?? '';
  new UserSettingDao(user.account).setUser({ ...user, account });
}

/** The record of an account that is signed in; a sign-out removes it. A damaged one is none. */
export async function readStoredUser(account: string | null): Promise<UserInfo | null> {
  const user = await new UserSettingDao(account).getUser();
  return user && isComplete(user)
    ? { ...user, account: CommonUtils.decryptAccount(user.account) ?? '' }
    : null;
}

const isComplete = ({ userId, account, sessionId }: { [Field in keyof UserInfo]: unknown }) =>
  (typeof userId === 'number' || (typeof userId === 'string' && /^\d+$/.test(userId))) &&
  typeof account === 'string' &&
  typeof sessionId === 'string';

/** On a full phone there is no room for it. The app goes without: most of it is at the cloud as well. */
export const openDatabaseFor = ({ userId }: UserInfo): Promise<void> =>
  DBUtils.init(String(userId)).catch((error) =>
    logUnexpectedError('The database did not open', error),
  );

/**
 * The signed-in user while this session lasts. It may have ended while the cloud was asked to change
 * something, and a record written then would sign the user in again.
 */
export async function userInSession(session: string): Promise<UserInfo | null> {
  const stored = await readStoredUser(Config.getInstance().getAccount());
  const user = Config.getInstance().getUserInfo();
  return user?.sessionId === session && stored?.sessionId === session ? user : null;
}

/** Changes that record, if it is still there. `session` is the one in which the user asked for it. */
export async function updateUserInfo(session: string, change: Partial<UserInfo>): Promise<void> {
  const user = await userInSession(session);
  if (user) {
    setUserInfo({ ...user, ...change });
  }
}

/** What the next start checks the user's key by. The certificate itself is in the key store. */
export function saveCertInfo(account: string, certInfo: KnownPhoneCert | undefined): void {
  new UserSettingDao(account).setUserCertInfo(certInfo && { ...certInfo, cert: '' });
}

export async function readCertInfo(account: string): Promise<KnownPhoneCert | null> {
  // Written by the function above.
  return (await new UserSettingDao(account).getUserCertInfo()) as KnownPhoneCert | null;
}
