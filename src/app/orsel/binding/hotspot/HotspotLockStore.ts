import { appWide } from '@orsel/appwide/AppWideController';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { confirm } from '@orsel/framework/dialogs/confirm';
import {
  type LockMessageHandlers,
  ManagedLockStore,
} from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managementIdleTimer } from '@orsel/lockchannel/managementIdleTimer';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { LockLogin } from '../keypad/LockLogin';
import type { NearbyLockParams } from '../keypad/NearbyLockParams';

const { CONNECT_SUCCESS, CONNECT_FAILURE, CONNECT_TIMEOUT, NO_ROUTE_TO_HOST } =
  connections.TCP_SOCKET_CONNECT_STATUS;

const RECONNECT_DELAY_MS = 2000;
/** The phone doesn't notice a lost connection by itself, so the app checks it regularly. */
const CONNECTION_CHECK_INTERVAL_MS = 3000;

const lockConnection = () => PeripheralBleService.getInstance();

/**
 * Connects to a lock over the lock's hotspot. Retries until the phone has joined the hotspot and the lock
 * answers.
 */
export abstract class HotspotLockStore extends ManagedLockStore {
  protected readonly lockLogin = new LockLogin(this, {
    noAnswer: '门锁与手机通信异常，请退出重试',
    disconnected: '与门锁断开连接',
    wrongPassword: '门锁的管理密码错误，请重试',
    tooManyAttempts: '密码输入错误次数过多',
    cancel: inChinese.cancel,
    confirm: inChinese.confirm,
  });
  private isLocalNetworkDenied = false;

  constructor(protected readonly params: NearbyLockParams) {
    super();
  }

  protected override readonly lockMessageHandlers: LockMessageHandlers = {
    ...this.lockLogin.messageHandlers,
    [ble.BLE_CMD_DEVICE_INFO_RET]: ({ retCode, lockSn, deviceModel }) => {
      if (retCode !== 0) {
        this.lockLogin.fail();
      } else if (this.isExpectedLock(lockSn, deviceModel)) {
        this.lockLogin.readLockInfo();
      } else {
        this.lockLogin.fail({ content: '当前门锁添加入口错误，请选择正确的设备添加入口' });
      }
    },
    [ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI]: (lockSn) => {
      // Ignores messages that are too short to contain the serial number.
      if (lockSn) {
        this.lockLogin.readLockInfo();
      }
    },
    [ble.BLE_P_CMD_SYS_CONFIG_RET]: (lockInfo) => this.lockLogin.handleLockInfo(lockInfo),
    [ble.BLE_P_CMD_LOCK_BUSY_NOTI]: () => this.showLockBusy(),
  };

  override componentDidMount(): void {
    this.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, (status) => {
      if (!this.lockLogin.isFinished) {
        this.handleTcpStatus(status);
      }
    });
    this.runEvery(CONNECTION_CHECK_INTERVAL_MS, () => {
      // Each check also keeps the lock in management mode, so the checks stop when the user is idle.
      if (this.isVisible && managementIdleTimer.overdueMs < 0) {
        appWide().checkLockConnected();
      }
    });
    this.connect();
  }

  override onAppStateChanged(): void {
    if (this.appStateActive && this.isLocalNetworkDenied) {
      // The user returns from the permission prompt or the settings.
      this.isLocalNetworkDenied = false;
      this.pageView.hidenWarnPopup();
      this.connect();
    }
  }

  private connect() {
    lockConnection().tcpSocketConnect();
  }

  private handleTcpStatus(status: number) {
    switch (status) {
      case CONNECT_SUCCESS:
        this.lockLogin.send(() => managedLock().sendGetDeviceInfoReq());
        break;
      case CONNECT_FAILURE:
      case CONNECT_TIMEOUT:
        this.runAfter(RECONNECT_DELAY_MS, () => this.connect());
        break;
      case NO_ROUTE_TO_HOST:
        // iOS reports this if the app has no Local Network permission.
        this.requestLocalNetworkAccess();
    }
  }

  private async showLockBusy() {
    if (!this.lockLogin.isFinished) {
      await lockConnection().tcpSocketDisconnect();
      this.lockLogin.fail({ content: '门锁正在被其他用户管理，您无法管理此门锁。' });
    }
  }

  private async requestLocalNetworkAccess() {
    this.isLocalNetworkDenied = true;
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: '提示',
      content: '无法连接到门锁，请检查是否开启"本地网络"权限',
      canBtnTxt: '取消添加',
      confirmBtnTxt: '去开启',
    });
    if (isConfirmed) {
      appWide().openAppSettingView();
    } else if (this.isLocalNetworkDenied) {
      // The user has cancelled. If `onAppStateChanged` had closed the popup, the flag would be false.
      this.pageView.goBack();
    }
  }

  private isExpectedLock(serial: string, model: string): boolean {
    const { deviceProfile, lockSn } = this.params;
    return (
      model === (deviceProfile?.DeviceModel ?? '') &&
      (!lockSn || CommonUtils.equals(serial, lockSn))
    );
  }
}
