import { Config } from '../session/Config';
import { UserSettingDao } from './UserSettingDao';

/** The settings of whoever is signed in now. */
export const ownSettings = () => new UserSettingDao(Config.getInstance().getAccount());
