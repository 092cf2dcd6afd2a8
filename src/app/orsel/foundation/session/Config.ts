import { isiOS } from '../screen/PlatformUtils';
import type { MqttInfo } from './MqttInfo';
import { mqttP2PTopic } from './mqttAddress';
import type { NoticeData } from './NoticeData';
import type { UserInfo } from './UserInfo';

/** Information from the cloud about the app itself. */
export interface AppInfo {
  /** Version of the device catalogue. */
  utime: number;
  /** URL of the device catalogue. */
  totalDeviceProfileUrl: string;
  /** Image on the help screen. */
  appPhotoUrl?: string;
}

/** A user of a lock, as stored in the cloud. */
export interface ServerLockUser {
  id: number;
  portrait?: string;
  currentUser?: boolean;
}

/**
 * The signed-in user and other state of the running app, kept only in memory. After a sign-out, `userInfo` is
 * still the last user, because `endSession` needs the session ID.
 */
export class Config {
  private static instance?: Config;

  private userInfo: UserInfo | null = null;
  private mqttInfo: MqttInfo | null = null;
  private qevSessionId?: string;
  private noticeData: NoticeData | null = null;
  private serverLockUser: ServerLockUser[] | null = null;
  private appInfo: AppInfo | null = null;
  private currentRouteName?: string;
  private hasNewMsg = false;
  private hasRequestAnnouncement = false;
  private hasRequestDeviceKeyStrongAlert = false;
  private isTestAccount = false;

  static getInstance(): Config {
    Config.instance ??= new Config();
    return Config.instance;
  }

  setUserInfo(userInfo: UserInfo | null) {
    this.userInfo = userInfo;
  }

  getUserInfo() {
    return this.userInfo;
  }

  getUserId(): string {
    return String(this.userInfo?.userId ?? '');
  }

  /** The phone number. */
  getAccount(): string {
    return this.userInfo?.account ?? '';
  }

  getSessionId(): string {
    return this.userInfo?.sessionId ?? '';
  }

  getUserName(): string {
    return this.userInfo?.nickName ?? '';
  }

  getAvatar(): string {
    return this.userInfo?.userAvatar ?? '';
  }

  /** True for a new account, until the screen for its name and picture has been opened. */
  getNewUser(): boolean {
    return this.userInfo?.newUser ?? false;
  }

  getQuickUnlock(): boolean {
    return this.userInfo?.quickUnlock ?? false;
  }

  getCountryCode(): string | undefined {
    return this.userInfo ? (this.userInfo.countryCode ?? '') : undefined;
  }

  getUserKeyLabel(): string | undefined {
    return this.userInfo ? (this.userInfo.keyLabel ?? '') : undefined;
  }

  getUserPubKey(): string | undefined {
    return this.userInfo ? (this.userInfo.userPubKey ?? '') : undefined;
  }

  setMqttInfo(mqttInfo: MqttInfo | null) {
    this.mqttInfo = mqttInfo;
  }

  getMqttInfo() {
    return this.mqttInfo;
  }

  /** Topic on which devices answer this app. */
  getMqttUserTopic(): string {
    if (!this.mqttInfo) {
      return '';
    }
    const { mqttRootTopic, mqttGroup, deviceId } = this.mqttInfo;
    return mqttP2PTopic(mqttRootTopic, mqttGroup, deviceId);
  }

  getMqttDeviceId(): string {
    return this.mqttInfo?.deviceId ?? '';
  }

  getMqttGroup(): string {
    return this.mqttInfo?.mqttGroup ?? '';
  }

  setQevSessionId(qevSessionId: string) {
    this.qevSessionId = qevSessionId;
  }

  getQevSessionId() {
    return this.qevSessionId;
  }

  /** A tapped notification that the app has not handled yet. */
  setNoticeData(noticeData: NoticeData) {
    this.noticeData = noticeData;
  }

  /** The tapped notification that the app has not handled yet. */
  getNoticeData() {
    return this.noticeData;
  }

  clearNoticeData() {
    this.noticeData = null;
  }

  /** All users of the lock that is in management mode. */
  setServerLockUser(serverLockUser: ServerLockUser[] | null) {
    this.serverLockUser = serverLockUser;
  }

  /** All users of the lock that is in management mode. */
  getServerLockUser() {
    return this.serverLockUser;
  }

  setAppInfo(appInfo: AppInfo) {
    this.appInfo = appInfo;
  }

  getAppInfo() {
    return this.appInfo;
  }

  setCurrentRouteName(currentRouteName: string | undefined) {
    this.currentRouteName = currentRouteName;
  }

  getCurrentRouteName() {
    return this.currentRouteName;
  }

  setHasNewMsg(hasNewMsg: boolean) {
    this.hasNewMsg = hasNewMsg;
  }

  getHasNewMsg() {
    return this.hasNewMsg;
  }

  /** True once the home screen has loaded the announcements for all users. */
  setHasRequestAnnouncement(hasRequestAnnouncement: boolean) {
    this.hasRequestAnnouncement = hasRequestAnnouncement;
  }

  getHasRequestAnnouncement() {
    return this.hasRequestAnnouncement;
  }

  /** True once the home screen has loaded the announcements of the type `DEVICE_KEY_STRONG_ALERT`. */
  setHasRequestDeviceKeyStrongAlert(hasRequestDeviceKeyStrongAlert: boolean) {
    this.hasRequestDeviceKeyStrongAlert = hasRequestDeviceKeyStrongAlert;
  }

  getHasRequestDeviceKeyStrongAlert() {
    return this.hasRequestDeviceKeyStrongAlert;
  }

  /** True while the iOS app store reviewer signs in or is signed in. */
  setIsTestAccount(isTestAccount: boolean) {
    this.isTestAccount = isTestAccount;
  }

  /** True for the iOS app store reviewer, but not for `settings.testAccounts`. */
  getIsTestAccount() {
    return this.isTestAccount;
  }

  /** The cloud's code for the phone's operating system. */
  getPlatform(): 0 | 1 {
    return isiOS() ? 1 : 0;
  }
}
