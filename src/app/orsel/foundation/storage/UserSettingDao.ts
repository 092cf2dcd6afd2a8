import type { StoredCard } from '../database/CardDeviceInfoHelper';
import type { UserInfo } from '../session/UserInfo';
import { CommonUtils } from '../utils/CommonUtils';
import { SettingStorage } from './SettingStorage';
import { getAllKeys, removeDataWithKeys } from './StorageUtils';
import type { StoredSetting } from './StoredSetting';
import { userSettings } from './userSettings';

/** Identifies a service reminder. Each period of an order has its own reminder. */
export interface ServiceReminderKey {
  orderId: string | number;
  begin: string | number;
}

const reminderKey = ({ orderId, begin }: ServiceReminderKey) => `${orderId}${begin}`;

/** Settings of one account, given as a plain phone number. Without an account, the keys begin with "null". */
export class UserSettingDao extends SettingStorage {
  constructor(account: string | null) {
    super(`${CommonUtils.encryptAccount(account)}`);
  }

  /** Deletes all settings of the account, including global ones with the account in their key. */
  async removeAll(): Promise<void> {
    const keys = await getAllKeys();
    await removeDataWithKeys(keys.filter((key) => key.includes(this.prefix)));
  }

  getUser = () => this.read(userSettings.USER_JSON);
  setUser = (user: UserInfo | null) => this.write(userSettings.USER_JSON, user);

  getFirstCards = () => this.read(userSettings.FIRST_CARDS);
  setFirstCards = (cards: readonly StoredCard[]) => this.write(userSettings.FIRST_CARDS, cards);

  getCurrentLockSn = () => this.read(userSettings.USER_CURRENT_LOCK_SN);
  setCurrentLockSn = (lockSn: string) => this.write(userSettings.USER_CURRENT_LOCK_SN, lockSn);

  /** Not used. */
  getIsUpgradeTempPwd = () => this.read(userSettings.USER_IS_UPGRADE_TEMP_PWD);
  setUpgradeTempPwd = () => this.write(userSettings.USER_IS_UPGRADE_TEMP_PWD, true);

  /** Locks that the user has hidden on this phone. They are not deleted. */
  getDeleteLockSn = () => this.read(userSettings.USER_LOCAL_DELETE_LOCK_SN);
  setDeleteLockSn = (lockSns: readonly string[]) =>
    this.write(userSettings.USER_LOCAL_DELETE_LOCK_SN, lockSns);

  getLockPubkey = (lockSn: string) => this.read(userSettings.USER_LOCK_PUBKEY, lockSn);
  setLockPubkey = (lockSn: string, key: string) =>
    this.write(userSettings.USER_LOCK_PUBKEY, key, lockSn);

  getLockTimeZone = (lockSn: string) =>
    this.read(userSettings.LOCK_TIME_ZONE, lockSn.toUpperCase());
  setLockTimeZone = (lockSn: string, timeAndZone: readonly number[]) =>
    this.write(userSettings.LOCK_TIME_ZONE, timeAndZone, lockSn.toUpperCase());

  getPageTempPwdCount = (lockSn: string) => this.read(userSettings.PAGE_TEMP_PWD_COUNT, lockSn);
  setPageTempPwdCount = (lockSn: string, count: number) =>
    this.write(userSettings.PAGE_TEMP_PWD_COUNT, count, lockSn);

  /**
   * Time of the newest warning that the user has read. `device` is the serial number of a D1 lock, or the ID
   * of a General lock.
   */
  getD1LockWarnMsgTime = (device: string) =>
    this.read(userSettings.D1_LOCK_WARN_MSG_READ_TIME, device);
  setD1LockWarnMsgTime = (device: string, time: number) =>
    this.write(userSettings.D1_LOCK_WARN_MSG_READ_TIME, time, device);

  getCollectKeyUseInfoReportLastTime = () =>
    this.read(userSettings.USER_COLLECT_KEY_USE_INFO_REPORT_LAST_TIME);
  setCollectKeyUseInfoReportLastTime = (time: number) =>
    this.write(userSettings.USER_COLLECT_KEY_USE_INFO_REPORT_LAST_TIME, time);

  /** False once the user has closed the reminder. */
  getShowServiceReminders = async (reminder: ServiceReminderKey) =>
    (await this.read(userSettings.USER_CLOSE_SERVICE_REMINDER, reminderKey(reminder))) === null;
  /** Despite its name, stores that the user has closed the reminder. */
  setShowServiceReminders = (reminder: ServiceReminderKey) =>
    this.write(userSettings.USER_CLOSE_SERVICE_REMINDER, reminder, reminderKey(reminder));

  getUserCertInfo = () => this.read(userSettings.USER_CERT_INFO);
  setUserCertInfo = (info: unknown) => this.write(userSettings.USER_CERT_INFO, info);

  getPhoneKeyId = (certId: string) => this.read(userSettings.PHONE_KEY_ID, certId);
  setPhoneKeyId = (certId: string, keyId: string) =>
    this.write(userSettings.PHONE_KEY_ID, keyId, certId);

  getNoShowUserNeedSetPwdPopDeviceList = () =>
    this.read(userSettings.SHOW_USER_NEED_SET_PWD_DEVICE_LIST);
  setNoShowUserNeedSetPwdPopDeviceList = (deviceIds: readonly string[]) =>
    this.write(userSettings.SHOW_USER_NEED_SET_PWD_DEVICE_LIST, deviceIds);
  setNoShowUserNeedSetPwdPopDevice = (deviceId: string) =>
    this.addDevice(userSettings.SHOW_USER_NEED_SET_PWD_DEVICE_LIST, deviceId);

  getNoShowPowerSavePopDeviceList = () => this.read(userSettings.SHOW_POWER_SAVE_DEVICE_LIST);
  setNoShowPowerSavePopDeviceList = (deviceIds: readonly string[]) =>
    this.write(userSettings.SHOW_POWER_SAVE_DEVICE_LIST, deviceIds);
  setNoShowPowerSavePopDevice = (deviceId: string) =>
    this.addDevice(userSettings.SHOW_POWER_SAVE_DEVICE_LIST, deviceId);

  /** The session ends after this idle time, in milliseconds. */
  getSessionPeriod = () => this.read(userSettings.SESSION_PERIOD);
  setSessionPeriod = (period: number) => this.write(userSettings.SESSION_PERIOD, period);

  getLookOutsideTaskId = () => this.read(userSettings.LOOK_OUTSIDE_TASK_ID);
  setLookOutsideTaskId = (tid: string) => this.write(userSettings.LOOK_OUTSIDE_TASK_ID, tid);

  /** Whether web pages may use cached passwords instead of a prompt. 0 means no. */
  getPwdFreeEnable = () => this.read(userSettings.PWD_FREE_ENABLE);
  setPwdFreeEnable = (value: unknown) => this.write(userSettings.PWD_FREE_ENABLE, value);

  private async addDevice(list: StoredSetting<readonly string[]>, deviceId: string): Promise<void> {
    this.write(list, [...new Set([...(await this.read(list)), deviceId])]);
  }
}
