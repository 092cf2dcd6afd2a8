import { DBUtils } from '../database/DBUtils';
import { logUnexpectedError } from '../log/logUnexpectedError';
import { currentUserSettings } from '../storage/currentUserSettings';
import { Config } from './Config';
import { runSignOutCallbacks } from './signOutCallbacks';

let lastEndedSessionId = '';

/**
 * Signs the user out on this phone: stops the services of the user, deletes the stored user and closes the
 * database. `Config` keeps the user info, because `endSession` needs the session ID.
 */
export function clearCache(): void {
  lastEndedSessionId = Config.getInstance().getSessionId();
  runSignOutCallbacks();
  currentUserSettings().setUser(null);
  DBUtils.closeAllHelper().catch((error) =>
    logUnexpectedError('The database could not be closed', error),
  );
}

/**
 * Signs out when the cloud has ended the session. Several requests may fail for this reason; only the first
 * call signs out and returns true.
 */
export function endSession(): boolean {
  const sessionId = Config.getInstance().getSessionId();
  if (sessionId && sessionId === lastEndedSessionId) {
    return false;
  }
  clearCache();
  return true;
}
