import { Config } from '../session/Config';
import { UserSettingDao } from './UserSettingDao';

/** Settings of the signed-in user. */
export const currentUserSettings = () => new UserSettingDao(Config.getInstance().getAccount());
