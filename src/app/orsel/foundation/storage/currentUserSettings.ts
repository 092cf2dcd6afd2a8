import { Config } from '../session/Config';
import { UserSettingDao } from './UserSettingDao';

/** The settings of whoever is signed in now. */
export const currentUserSettings = () => new UserSettingDao(Config.getInstance().getAccount());
