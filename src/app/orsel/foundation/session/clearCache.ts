import { DBUtils } from '../database/DBUtils';
import { logFault } from '../log/logFault';
import { UserSettingDao } from '../storage/UserSettingDao';
import { dropAccountServices } from './accountServices';
import { Config } from './Config';

/**
 * Forgets the account that was signed in: its services, its stored record and its open database.
 * `Config` keeps the user's record until the next sign-in.
 */
export function clearCache(): void {
  dropAccountServices();
  new UserSettingDao(Config.getInstance().getAccount()).setUser(null);
  DBUtils.closeAllHelper().catch((fault) => logFault('The database did not close', fault));
}
