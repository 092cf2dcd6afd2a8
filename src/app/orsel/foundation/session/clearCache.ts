import { DBUtils } from '../database/DBUtils';
import { logUnexpectedError } from '../log/logUnexpectedError';
import { currentUserSettings } from '../storage/currentUserSettings';
import { Config } from './Config';
import { runSignOutCallbacks } from './signOutCallbacks';

/** The session that was left last. */
let lastEndedSession = '';

/**
 * Forgets the account that was signed in: its services, its stored record and its open database.
 * `Config` keeps the user's record until the next sign-in.
 */
export function clearCache(): void {
  lastEndedSession = Config.getInstance().getSessionId();
  runSignOutCallbacks();
  currentUserSettings().setUser(null);
  DBUtils.closeAllHelper().catch((error) =>
    logUnexpectedError('The database did not close', error),
  );
}

/**
 * The same for a session that others may have ended already: the cloud refuses one request after the
 * other that was still under way. Only the first call tells true.
 */
export function endSession(): boolean {
  const session = Config.getInstance().getSessionId();
  if (session && session === lastEndedSession) {
    return false;
  }
  clearCache();
  return true;
}
