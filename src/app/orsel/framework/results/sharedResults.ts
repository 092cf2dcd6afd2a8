import type { RemoteUnlockTask } from '@orsel/cloud/api/answers/locks';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import type { SettingOfLock } from '@orsel/generallock/remoteSettings';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { strings } from '@orsel/i18n/strings';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import type { UpgradeCheck } from '@orsel/lockfamilies/appwide/appUpgrade';
import type { AdvertisingStart } from '@orsel/lockfamilies/appwide/bluetooth';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { StoreWithWebPages } from '../store/StoreWithWebPages';

const { VideoRemoteLook } = featuresProfile.FEATURES_PROFILE.RemoteSetOptType;

interface VisitAtLock {
  /** Null: nobody waits at the door. */
  readonly remoteTask: RemoteUnlockTask | null;
  readonly lockInfo: CardDeviceInfoModel;
}

/** Each reaction names the data that its operation reports. */
type SharedResult = (store: StoreWithWebPages, data: never) => void;

/** What every screen does with these results, before its own store sees them. */
export const sharedResults: Partial<Record<number, SharedResult>> = {
  [DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE]: (store, check?: UpgradeCheck) =>
    store.onGetAppUpgrade(check),
  // A device that takes commands is not left alone.
  [DomainType.SEND_MESSAGE_TO_LOCK]: () => BleMessageController.getInstance().checkManageTimeout(),
  [DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE]: () =>
    SanitizerLocalController.getInstance().checkManageTimeout(),
  [DomainType.LOCAL_MANAGER_CHECK_KEY_STORE_IS_COMPLETE]: (store, status: number) => {
    if (status !== 0) {
      store.pageView.toLostKeyAlertPage();
    }
  },
  [DomainType.LOCAL_MANAGER_START_BLEADVERTISING]: (store, start: AdvertisingStart) => {
    if (start.isShowAlert) {
      followUnlock(store, start.retCode);
    }
  },
  // Whether the door's camera may be looked through from afar, by the lock's own setting
  [DomainType.GENERAL_LOCK_GET_REMOTE_PARAMS_SET_BY_OPT_TYPE]: (store, setting: SettingOfLock) => {
    if (setting.optType === VideoRemoteLook) {
      offerMonitoring(store, setting);
    }
  },
  [DomainType.GENERAL_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK]: (store, visit: VisitAtLock) => {
    if (visit.remoteTask) {
      store.pageView.toRemoteUnlockPage(visit.lockInfo);
    } else {
      store.pageView.remoteOptPress(visit.lockInfo);
    }
  },
  [DomainType.LOCK_NOT_OPEN_KEEPALIVE]: (store, version?: number) =>
    store.showNotOpenKeepAlivePopup(version),
  [DomainType.NOT_OPEN_KEEPALIVE]: (store, version?: number) =>
    store.showNotOpenKeepAlivePopup(version),
  [DomainType.OPEN_KEEPALIVE_NOT_ONLINE]: (store, version?: number) =>
    store.showKeepAliveNotOnlinePopup(version),
  [DomainType.ACCOUNT_CONTROL_LOGOUT_AUTO]: (store, isSignedOut: boolean) => {
    if (isSignedOut) {
      store.pageView.sessionExpireToLoginPage();
    }
  },
};

function followUnlock(store: StoreWithWebPages, state: number) {
  if (state === PeripheralBleConstant.BLUETOOTH_OPEN_SUCCESS_AND_START_AD) {
    store.showBleUnlockDialog();
    return;
  }
  store.pageView.showBLEStateDialog({
    state,
    openBleConfirmOnPress: () =>
      LocalManagerController.getInstance().openAndroidBle([
        'CardHomePageStoreFinish',
        'CardHomePageStoreError',
      ]),
  });
}

function offerMonitoring({ pageView }: StoreWithWebPages, { status, lockInfo }: SettingOfLock) {
  if (status === '1') {
    pageView.toRemoteOptPage(true, lockInfo);
    return;
  }
  pageView.showWarnPopup({
    headerTitle: strings('common.remoteManagePopTitle'),
    content: strings('common.remoteManagePopContent'),
    canBtnTxt: strings('common.remoteManagePopConfirmButtonTitle'),
    canBtnColor: COLOR.COLOR_FF0000,
    canBtnOnPress: () => pageView.toRemoteSetLockPage(lockInfo),
    confirmBtnTxt: strings('common.remoteManagePopCancelButtonTitle'),
  });
}

/** These report one step of something that goes on: the loading indicator stays for the next. */
export const stepsUnderWay: ReadonlySet<number> = new Set([
  DomainType.SEND_MESSAGE_TO_LOCK,
  DomainType.NET_CONFIG_CONNECT_AP,
  DomainType.LOCAL_MANAGER_CHECK_LOCK_CONNECTED,
  DomainType.LOCAL_MANAGER_SCAN_AP_DEVICES,
  DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE,
  DomainType.SANITIZER_LOCAL_CONNECT_DEVICE,
]);
