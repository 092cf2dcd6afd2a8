import type { StringKey } from '@orsel/i18n/strings';

/**
 * A screen of the navigator. `screen` is the name of its class and of its file; `shell/screens.ts` finds only
 * files with these endings. Only `mainPage` has none, because it contains the tabs.
 */
export interface Route {
  readonly screen?: `${string}${'Page' | 'Viewer'}`;
  readonly titleKey?: StringKey;
  /** A title that is the same in all languages. */
  readonly title?: string;
  readonly header?: false;
  /** No effect at present: the navigator disables the swipe-back gesture on all screens. */
  readonly swipeBack?: false;
}

/** Bottom tabs of `mainPage`. */
export const tabTable = {
  cardHome: { screen: 'CardHomePage', titleKey: 'common.homeTip' },
  cardMine: { screen: 'CardMinePage', titleKey: 'common.myTip' },
} as const satisfies Record<string, Route>;

/** The names can't change, and some are misleading. The class of each screen says what the screen does. */
export const routeTable = {
  mainPage: { header: false },
  splash: { screen: 'SplashPage', header: false },
  login: { screen: 'LoginPage', header: false },
  phoneAreCode: { screen: 'PhoneAreaCodePage', titleKey: 'phoneAreaCodePage.headerTitle' },
  mineInfo: { screen: 'MineInfoPage', titleKey: 'mineInfoPage.headerTitle' },
  bondGuide: { screen: 'BondGuidePage', titleKey: 'bondGuide.headerTitle' },
  bondMobile: { screen: 'BondMobilePage', titleKey: 'bondMobile.headerTitle' },
  scanCode: { screen: 'ScanCodePage', titleKey: 'scanCodePage.headerTitle' },
  createTempPwdGuide: { screen: 'CreateTempPwdGuidePage', title: '创建临时密码' },
  createTempPwd: { screen: 'CreateTempPwdPage', title: '创建临时密码' },
  tempPwdResult: { screen: 'TempPwdResultPage', title: '发送临时密码' },
  tempPwdHistory: { screen: 'TempPwdHistoryPage', title: '临时密码历史记录' },
  bondF8Lock: { screen: 'BondF8LockPage', titleKey: 'bondF8Lock.headerTitle' },
  updateAvatar: { screen: 'UpdateAvatarPage', titleKey: 'updateAvatarPage.headerTitle' },
  aboutUs: { screen: 'AboutUsPage', titleKey: 'aboutUsPage.headerTitle' },
  remoteUnlockPrompt: { screen: 'RemoteUnlockPromptPage', title: '远程开锁' },
  remoteUnlock: { screen: 'RemoteUnlockCheckPage', title: '远程开锁' },
  userListPage: { screen: 'UserListPage', titleKey: 'lockUserListPage.headerTitle' },
  userDetailPage: { screen: 'UserDetailPage', titleKey: 'lockUserDetailPage.headerTitle' },
  unlockRecordPage: { screen: 'UnlockRecordPage', title: '开锁记录' },
  lockInfo: { screen: 'LockInfoPage', title: '设备信息' },
  editInfo: { screen: 'EditInfoPage', titleKey: 'editInfoPage.headerTitle' },
  keyDetail: { screen: 'KeyDetailPage', title: '钥匙详情' },
  editLockUserInfo: {
    screen: 'EditLockUserInfoPage',
    titleKey: 'editLockUserInfoPage.headerTitle',
  },
  setNewPersonalInfo: {
    screen: 'SetNewPersonalInfoPage',
    titleKey: 'setNewPersonalInfoPage.headerTitle',
  },
  /** Adds this phone as a key of a lock user. */
  authPhone: { screen: 'AuthPhonePage', title: '添加门锁', swipeBack: false },
  selectUser: { screen: 'SelectUserPage', title: '选择用户', swipeBack: false },
  authPhoneResult: { screen: 'AuthPhoneResultPage', title: '添加门锁', swipeBack: false },
  catEyeVideoUnlock: { screen: 'CatEyeVideoUnlockPage', title: '', swipeBack: false },
  // Management mode, up to `lockVersion`
  f8LockUserList: { screen: 'F8LockUserListPage', title: '用户列表' },
  /** The log that is stored on the lock. */
  unlockPage: { screen: 'LMUnlockPage', title: '门锁日志' },
  selectAddKeyUser: { screen: 'LMSelectAddKeyUserPage', title: '选择用户' },
  pwdSet: { screen: 'LMPwdSetPage', title: '修改密码' },
  authKey: { screen: 'LMAuthKeyPage', swipeBack: false },
  authKeyResult: { screen: 'LMAuthKeyResultPage', title: '添加成功' },
  lockManageAddLockUser: { screen: 'LMAddLockUserPage', title: '新增用户' },
  /** Password and keys of a lock user. */
  lockManageLockUserDetail: { screen: 'LMLockUserDetailPage', title: '用户详情' },
  selectAddCardKey: { screen: 'LMSelectAddCardKeyPage', title: '添加华为钱包门钥匙/门卡' },
  /** Settings of a lock user. */
  lockManageLockUserInfo: { screen: 'LMLockUserInfoPage', title: '用户设置' },
  uNSupportHuaweiKey: { screen: 'LMUNSupportHuaweiKeyPage', title: '华为智卡授权' },
  lockManageLockKeyDetail: { screen: 'LMLockKeyDetailPage', title: '' },
  authHuaWeiKeyGuideAndroid: { screen: 'LMAuthHuaWeiKeyGuideAndroidPage', title: '华为智卡授权' },
  authHuaWeiKeyGuideiOS: { screen: 'LMAuthHuaWeiKeyGuideiOSPage', title: '华为智卡授权' },
  lockManagePasswordDetail: { screen: 'LMLockUserPasswordDetailPage', title: '密码' },
  WiFiList: { screen: 'LMWiFiListPage', title: '网络' },
  lockSetting: { screen: 'LMLockSettingPage', title: '设置' },
  setAdminPwd: { screen: 'LMSetAdminPwdPage', title: '设置密码', swipeBack: false },
  lockManageKeyList: { screen: 'LMLockUserKeyListPage' },
  wiFiSet: { screen: 'LMWiFiSetPage', title: '手动添加网络' },
  lockManageFingerDetail: { screen: 'LMLockUserFingerDetailPage', title: '指纹' },
  lockManageChangeName: { screen: 'LMLockUserChangeNamePage', title: '修改名称' },
  addAuthPhoneUser: { screen: 'LMAddAuthPhoneUserPage', title: '新增用户', swipeBack: false },
  lockSoundSetting: { screen: 'LMLockSoundSettingPage', title: '声音与显示' },
  /** Settings for remote unlocking and log upload. Opens `settingLockOpen`. */
  settingOpenLockConfig: { screen: 'LMSettingOpenLockConfigPage', title: '开锁配置' },
  /** Which kinds of keys can open the lock. */
  settingLockOpen: { screen: 'LMSettingLockOpenPage', title: '设置开锁方式' },
  settingPwdAndSafe: { screen: 'LMSettingPwdAndSafePage', title: '密码与安全' },
  lockAbout: { screen: 'LMLockAboutPage', title: '关于门锁' },
  settingDate: { screen: 'LMSettingDatePage', title: '日期与时间' },
  settingSelectTimeZone: { screen: 'LMSettingSelectTimeZonePage', title: '时区设置' },
  lockUpgradeRecovery: { screen: 'LMLockUpgradeRecoveryPage', header: false },
  lockVersion: { screen: 'LMLockVersionPage', title: '' },
  lostKeyAlert: { screen: 'LostKeyAlertPage', title: '密钥丢失提示', swipeBack: false },
  deviceInfoTool: { screen: 'DeviceInfoToolPage' },
  generalScanQRPage: { screen: 'GeneralScanQRPage', titleKey: 'generalScanCodePage.headerTitle' },
  bindScanQRLockResultPage: {
    screen: 'BindScanQRLockResultPage',
    titleKey: 'bindScanQRLockResultPage.headerTitle',
  },
  bindScanQRLockGuidePage: {
    screen: 'BindScanQRLockGuidePage',
    titleKey: 'bindScanQRLockGuidePage.headerTitle',
  },
  imageViewer: { screen: 'LocalImageViewer', header: false },
  videoViewer: { screen: 'LocalVideoViewerPage', header: false },
  // Wi-Fi setup of a D1 lock
  lockNetConfigGuide: {
    screen: 'LockNetConfigGuidePage',
    titleKey: 'lockNetConfigGuide.headerTitle',
  },
  /** Despite its name, for all phones. */
  iOSConnectAPGuide: {
    screen: 'IOSConnectAPGuidePage',
    titleKey: 'iOSConnectAPGuide.headerTitle',
    swipeBack: false,
  },
  selectNetConfigWifi: { screen: 'SelectNetConfigWifiPage', title: '选择网络', swipeBack: false },
  setUnlockPwd: { screen: 'SetUnlockPwdPage', title: '设置开锁密码' },
  deviceNetConfig: { screen: 'DeviceNetConfigPage', title: '等待设备连接', swipeBack: false },
  catEyePhotoUnlock: { screen: 'CatEyePhotoUnlockPage', title: '远程开锁' },
  /** A user of a D1 lock. */
  lockUserInfo: { screen: 'LockUserInfoPage', title: '用户详情' },
  addLockUser: { screen: 'AddLockUserPage', title: '添加新的远程访问用户' },
  d1UnlockRecord: { screen: 'D1UnlockRecordPage', title: '门锁日志' },
  cardManageHomePage: { screen: 'CardManageHomePage', swipeBack: false },
  feedback: { screen: 'FeedbackPage', titleKey: 'feedbackPage.headerTitle' },
  revokeAccount: { screen: 'RevokeAccountPage', titleKey: 'revokeAccountPage.headerTitle' },
  lockDetailPage: { screen: 'LockDetailPage' },
  inputOtherWifiPage: { screen: 'InputOtherWifiPage', title: '添加网络' },
  sanitizerDetailPage: { screen: 'SanitizerDetailPage' },
  sanitizerInfo: { screen: 'SanitizerInfoPage', titleKey: 'sanitizerInfoPage.headerTitle' },
  sanitizerScanQRBindGuidePage: {
    screen: 'SanitizerScanQRBindGuidePage',
    titleKey: 'sanitizerScanQRBindGuidePage.headerTitle',
    swipeBack: false,
  },
  sanitizerUserListPage: {
    screen: 'SanitizerUserListPage',
    titleKey: 'sanitizerUserListPage.headerTitle',
  },
  sanitizerAddUserPage: {
    screen: 'SanitizerAddUserPage',
    titleKey: 'sanitizerAddUserPage.headerTitle',
  },
  sanitizerBindResultPage: {
    screen: 'SanitizerBindResultPage',
    titleKey: 'sanitizerBindResultPage.headerTitle',
    swipeBack: false,
  },
  sanitizerUserInfoPage: {
    screen: 'SanitizerUserInfoPage',
    titleKey: 'sanitizerUserInfoPage.headerTitle',
  },
  sanitizerSettingPage: {
    screen: 'SanitizerSettingPage',
    titleKey: 'sanitizerSettingPage.headerTitle',
  },
  sanitizerAutoCleanSettingPage: {
    screen: 'SanitizerAutoCleanSettingPage',
    titleKey: 'sanitizerAutoCleanSettingPage.headerTitle',
  },
  sanitizerLanguageSettingPage: {
    screen: 'SanitizerLanguageSettingPage',
    titleKey: 'sanitizerLanguageSettingPage.headerTitle',
  },
  sanitizerScanBleResultPage: {
    screen: 'SanitizerScanBleResultPage',
    titleKey: 'sanitizerScanBleResultPage.headerTitle',
  },
  sanitizerSelectWifiListPage: {
    screen: 'SanitizerSelectWifiListPage',
    titleKey: 'sanitizerWiFiListPage.headerTitle',
  },
  sanitizerWiFiSetPage: {
    screen: 'SanitizerWiFiSetPage',
    titleKey: 'sanitizerWiFiSetPage.headerTitle',
  },
  sanitizerSleepModeSettingPage: {
    screen: 'SanitizerSleepModeSettingPage',
    titleKey: 'sanitizerSleepModeSettingPage.headerTitle',
  },
  sanitizerShutdownListPage: {
    screen: 'SanitizerShutdownListPage',
    titleKey: 'sanitizerShutdownListPage.headerTitle',
  },
  sanitizerShutdownSettingPage: {
    screen: 'SanitizerShutdownSettingPage',
    titleKey: 'sanitizerShutdownSettingPage.headerTitle',
  },
  sanitizerPowerUpStatePage: {
    screen: 'SanitizerPowerUpStatePage',
    titleKey: 'sanitizerPowerUpStatePage.headerTitle',
  },
  sanitizerAutoDisinfectSettingPage: {
    screen: 'SanitizerAutoDisinfectSettingPage',
    titleKey: 'sanitizerAutoCleanSettingPage.autoDisinfectTitle',
  },
  remoteOpt: { screen: 'RemoteOptPage', title: '', swipeBack: false },
  remoteSetLock: { screen: 'RemoteSetLockPage', title: '远程设置门锁' },
  generalLockAddLockUserPage: {
    screen: 'GeneralLockAddLockUserPage',
    titleKey: 'generalLockAddLockUserPage.headerTitle',
  },
  generalLockUserPasswordPage: {
    screen: 'GeneralLockUserPasswordPage',
    titleKey: 'generalLockUserPasswordPage.headerTitle',
  },
  generalLockUserPhoneNumberPage: {
    screen: 'GeneralLockUserPhoneNumberPage',
    titleKey: 'generalLockUserPhoneNumberPage.headerTitle',
  },
  generalLockDeviceDynamicPage: {
    screen: 'GeneralLockDeviceDynamicPage',
    titleKey: 'lockDynamicPage.headerTitle',
  },
  generalLockResetAdminPwdTipPage: {
    screen: 'GeneralLockResetAdminPwdTipPage',
    titleKey: 'generalLockResetAdminPwdTipPage.headerTitle',
  },
  customThemeInfoPage: {
    screen: 'CustomThemeInfoPage',
    titleKey: 'customThemeInfoPage.headerTitle',
  },
  customThemeSelectThemePage: {
    screen: 'CustomThemeSelectThemePage',
    titleKey: 'customThemeSelectThemePage.headerTitle',
  },
  customThemeStoragePage: {
    screen: 'CustomThemeStoragePage',
    titleKey: 'customThemeStoragePage.headerTitle',
  },
  generalWebviewPage: { screen: 'GeneralWebViewPage', header: false },
  wxPayWebViewPage: { screen: 'WxPayWebViewPage', header: false },
  selectSetLockUserPage: {
    screen: 'SelectSetLockUserPage',
    titleKey: 'selectSetLockUserPage.headerTitle',
  },
  remoteVideoWebViewPage: { screen: 'RemoteVideoWebViewPage', header: false },
  cloudStorageExpiredReminderPage: {
    screen: 'CloudStorageExpiredReminderPage',
    titleKey: 'cloudStorageExpiredReminderPage.headerTitle',
  },
  // Adding a Tolvin lock through its hotspot. `wifiLockConnectApGuide` opens if the app can join the hotspot
  // itself, otherwise `wifiLockIOSConnectAPGuidePage`.
  wifiLockBindGuidePage: {
    screen: 'WifiLockBindGuidePage',
    titleKey: 'wifiLockBindGuidePage.headerTitle',
  },
  wifiLockIOSConnectAPGuidePage: {
    screen: 'WifiLockIOSConnectAPGuidePage',
    titleKey: 'wifiLockIOSConnectAPGuidePage.headerTitle',
  },
  wifiLockAndroidBindDevice: {
    screen: 'WifiLockAndroidBindDevicePage',
    titleKey: 'wifiLockAndroidBindDevice.headerTitle',
  },
  wifiLockConnectApGuide: { screen: 'WifiLockConnectApGuidePage', title: '连接门锁热点' },
  selectBuySKUPage: { screen: 'SelectBuySKUPage' },
  paymentPage: { screen: 'PaymentPage', title: '选择支付方式', swipeBack: false },
  serviceOrderHistoryPage: { screen: 'ServiceOrderHistoryPage', title: '购买记录' },
  serviceOrderDetailPage: { screen: 'ServiceOrderDetailPage', title: '订单详情' },

  // No screen opens these.
  selectDevice: { screen: 'SelectDevicePage', titleKey: 'selectDevicePage.headerTitle' },
  changePhoneNumber: { screen: 'ChangePhoneNumberPage', title: '验证原手机号' },
  confirmChangePhoneNumber: { screen: 'ChangePhoneNumberPage', title: '修改手机号' },
  setting: { screen: 'SettingPage', title: '设置' },
  cardSetting: { screen: 'CardSettingPage', title: '设置' },
  helpCenter: { screen: 'HelpCenterPage', title: '操作指南' },
  myMessageList: { screen: 'MyMessageListPage', title: '我的消息' },
  webView: { screen: 'WebViewPage', title: '网页' },
  lockDeviceDetailPage: { screen: 'LockDeviceDetailPage' },
  tempPasswordWebviewPage: { screen: 'TempPasswordWebviewPage', header: false },
  manageHome: { screen: 'ManageHomePage', header: false, swipeBack: false },
  selectAddKey: { screen: 'LMSelectAddKeyPage', title: '添加开锁授权' },
  bindGeneralLockPage: { screen: 'BindGeneralLockPage', title: '绑定设备' },
  bondJ2Lock: { screen: 'BondJ2LockPage', title: '用户手机绑定' },
  selectLock: { screen: 'SelectLockPage', title: '请选择门锁型号' },
  availableServiceListPage: { screen: 'AvailableServiceListPage', title: '可用服务' },
  selectUpgradeSKUPage: { screen: 'SelectUpgradeSKUPage' },
  invoiceInfoPage: { screen: 'InvoiceInfoPage', title: '电子发票' },
  invoiceMoreInfoPage: { screen: 'InvoiceMoreInfoPage', title: '更多信息' },
  invoiceResultPage: { screen: 'InvoiceResultPage', title: '电子发票' },
  bindGeneralLockResultPage: {
    screen: 'BindScanQRLockResultPage',
    titleKey: 'bindScanQRLockResultPage.headerTitle',
  },
} as const satisfies Record<string, Route>;

export type RouteName = keyof typeof routeTable | keyof typeof tabTable;
