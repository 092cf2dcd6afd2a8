import { isiOS } from '../screen/PlatformUtils';
import type { MqttInfo } from './MqttInfo';
import { mqttP2PTopic } from './mqttAddress';
import type { NoticeData } from './NoticeData';
import type { UserInfo } from './UserInfo';

/** What the cloud tells of the app itself. */
export interface AppInfo {
  /** The version of the device catalogue. */
  utime: number;
  /** Where the device catalogue lies. */
  totalDeviceProfileUrl: string;
  /** A picture for the help screen. */
  appPhotoUrl?: string;
}

/** A user of the lock that is being managed, as the cloud knows them. */
export interface ServerLockUser {
  id: number;
  portrait?: string;
  currentUser?: boolean;
}

/**
 * The running app's session: who is signed in, and what must hold for this run only. Nothing here
 * is stored. The user's record outlives signing out, until the next sign-in or start replaces it.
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

  getNewUser(): boolean {
    return this.userInfo?.newUser ?? false;
  }

  getQuickUnlock(): boolean {
    return this.userInfo?.quickUnlock ?? false;
  }

  /** Like the next two: empty when the user has none, undefined without a user. */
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

  /** Where devices send their answers to this app. */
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

  /** The key-protection service's session, not the cloud's. */
  setQevSessionId(qevSessionId: string) {
    this.qevSessionId = qevSessionId;
  }

  getQevSessionId() {
    return this.qevSessionId;
  }

  /** A notification whose tap nobody has dealt with yet. */
  setNoticeData(noticeData: NoticeData) {
    this.noticeData = noticeData;
  }

  getNoticeData() {
    return this.noticeData;
  }

  clearNoticeData() {
    this.noticeData = null;
  }

  setServerLockUser(serverLockUser: ServerLockUser[] | null) {
    this.serverLockUser = serverLockUser;
  }

  getServerLockUser() {
    return this.serverLockUser;
  }

  setAppInfo(appInfo: AppInfo) {
    this.appInfo = appInfo;
  }

  getAppInfo() {
    return this.appInfo;
  }

  /** The screen on top; on the main tabs the tab's own name. */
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

  setHasRequestAnnouncement(hasRequestAnnouncement: boolean) {
    this.hasRequestAnnouncement = hasRequestAnnouncement;
  }

  getHasRequestAnnouncement() {
    return this.hasRequestAnnouncement;
  }

  setHasRequestDeviceKeyStrongAlert(hasRequestDeviceKeyStrongAlert: boolean) {
    this.hasRequestDeviceKeyStrongAlert = hasRequestDeviceKeyStrongAlert;
  }

  getHasRequestDeviceKeyStrongAlert() {
    return this.hasRequestDeviceKeyStrongAlert;
  }

  /** The account with which the app stores review the app is signing in, or is signed in. */
  setIsTestAccount(isTestAccount: boolean) {
    this.isTestAccount = isTestAccount;
  }

  getIsTestAccount() {
    return this.isTestAccount;
  }

  /** As the cloud numbers them: 1 for iOS, 0 for Android. */
  getPlatform(): 0 | 1 {
    return isiOS() ? 1 : 0;
  }
}
