import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { logUnexpectedError } from '@orsel/foundation/log/logUnexpectedError';
import { Config } from '@orsel/foundation/session/Config';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { KnownPhoneCert } from '../api/responses/account';

/** Sets the signed-in user, and stores the record for the next start. */
export function setUserInfo(user: UserInfo): void {
  Config.getInstance().setUserInfo(user);
  const account = CommonUtils.encryptAccount(user.account) ?? '';
  new UserSettingDao(user.account).setUser({ ...user, account });
}

/** Returns the stored record of a signed-in user. Null after a sign-out, or if the record is damaged. */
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

/** Never rejects. The app also works without the database, e.g. if the phone has no space left. */
export const openDatabaseFor = ({ userId }: UserInfo): Promise<void> =>
  DBUtils.init(String(userId)).catch((error) =>
    logUnexpectedError('The database could not be opened', error),
  );

/**
 * Returns the signed-in user, or null if the session has ended. Call this before you store a changed record:
 * after a sign-out, storing it would sign the user in again.
 */
export async function getUserInSession(session: string): Promise<UserInfo | null> {
  const stored = await readStoredUser(Config.getInstance().getAccount());
  const user = Config.getInstance().getUserInfo();
  return user?.sessionId === session && stored?.sessionId === session ? user : null;
}

/** Does nothing if the user has signed out in the meantime. */
export async function updateUserInfo(session: string, change: Partial<UserInfo>): Promise<void> {
  const user = await getUserInSession(session);
  if (user) {
    setUserInfo({ ...user, ...change });
  }
}

/**
 * Stores data about the user's certificate, with which the next start checks the key. The certificate itself
 * is in the key store.
 */
export function saveCertInfo(account: string, certInfo: KnownPhoneCert | undefined): void {
  new UserSettingDao(account).setUserCertInfo(certInfo && { ...certInfo, cert: '' });
}

export async function readCertInfo(account: string): Promise<KnownPhoneCert | null> {
  return (await new UserSettingDao(account).getUserCertInfo()) as KnownPhoneCert | null;
}
