import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { FeaturesProfile } from '@orsel/devices/profiles/FeaturesProfile';
import type { UIProfile } from '@orsel/devices/profiles/UIProfile';
import { connections } from '@orsel/foundation/constants/connections';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { settings } from '@orsel/foundation/settings';
import { saveLockClock } from '@orsel/foundation/storage/lockTimeZone';
import { forgetLock } from '@orsel/lockfamilies/tolvin/forgetLock';
import { createMutex } from '@platform/mutex';
import { observable, observableRef, runInAction } from 'mobx';
import { CommandSender } from './CommandSender';
import { emitResultEvent } from './emitResultEvent';
import { type Deletion, hasDeletedPhoneKey } from './hasDeletedPhoneKey';
import { type LockMessage, readLockMessage } from './LockMessage';
import { LockRequests } from './LockRequests';
import { managementIdleTimer } from './managementIdleTimer';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { uidBytes } from './protocol/fields';
import type { LockKeyRecord } from './records/LockKeyRecord';
import type { LockSysConfig } from './records/LockSysConfig';
import type { LockUserRecord } from './records/LockUserRecord';
import { mergeRecords } from './records/mergeRecords';

const { DISCONNECT } = connections.TCP_SOCKET_CONNECT_STATUS;

const resetController = () => BleMessageController.setInstanceNull();

/** State of the lock in management mode, and handler of its messages. */
export class BleMessageController extends CommandSender {
  /** Undefined until the lock has sent its configuration. */
  @observableRef accessor lockInfo: LockSysConfig | undefined;
  @observableRef accessor lockUsers: readonly LockUserRecord[] | undefined;
  /** Keys that the lock has listed so far, of all users. */
  private lockKeys: readonly LockKeyRecord[] = [];
  /**
   * Wi-Fi state that the lock reported last: 0 connected, 1 connecting, 100 network not found, 101 joining
   * failed.
   */
  @observable accessor networkState: number | undefined;
  lockSn = '';
  /** True if the user has entered the factory password, which is the same on all new locks. */
  hasFactoryPassword = false;
  /**
   * Delete commands that were sent, by the command code of their answer. If one of them has deleted this
   * phone's key, the app removes the lock from its list.
   */
  readonly deletions = new Map<number, Deletion>();

  /** The lock's card. Null while a lock is being added. */
  selectLockDetail: { readonly useKeyType: number } | null = null;
  // Profiles of the lock's model, set by the home screen of management mode
  deviceProfile: DeviceProfile | undefined;
  UIProfile: UIProfile | undefined;
  featuresProfile: FeaturesProfile | undefined;

  /**
   * Closes the TCP connection if the lock is silent, because an iPhone takes a minute to notice that it has
   * lost the lock's hotspot. `false`: the phone stays in the hotspot, so that it can reconnect.
   */
  readonly requests = new LockRequests(() => this.channel.tcpSocketDisconnect(false));
  /** For commands that depend on the result of the previous one. */
  readonly runExclusive = createMutex();
  /** The refresh that failed after the last command. The next command runs it again first. */
  refreshToRetry: (() => Operation<unknown>) | undefined;
  private readonly stopWatchingLink = AppEventBus.addListener(
    EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
    (status) => status === DISCONNECT && this.requests.handleDisconnect(),
  );

  constructor() {
    super();
    onNextSignOut(resetController);
  }

  handleMessage(command: number, payload: Uint8Array) {
    const message = readLockMessage(command, payload);
    if (!message) {
      return;
    }
    runInAction(() => this.storeMessage(message));
    Log('from the lock, command -> ', command, 'bytes -> ', payload.length);
    this.requests.handleMessage(message);
    AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE, message);
    emitResultEvent(message);
    this.removeLockIfPhoneKeyDeleted(message);
  }

  /**
   * Removes the lock from the app's list if `message` confirms that the lock has deleted this phone's key.
   */
  async removeLockIfPhoneKeyDeleted(message: LockMessage): Promise<void> {
    const { lockSn, deletions, selectLockDetail } = this;
    const deletion = deletions.get(message.cmd);
    try {
      if (await hasDeletedPhoneKey(message, deletion, selectLockDetail?.useKeyType)) {
        await forgetLock(lockSn);
      }
    } catch (error) {
      Log_W('A lock that no longer knows this phone could not be removed', error);
    }
  }

  private storeMessage(message: LockMessage) {
    if (message.isRefusal) {
      return;
    }
    switch (message.cmd) {
      case ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI:
        this.switchToLock(message.data);
        break;
      case ble.BLE_P_CMD_SYS_CONFIG_RET:
        this.switchToLock(message.data.lockSn);
        saveLockClock(message.data.lockSn, message.data.timeZone.timeStamp);
        // The name loads in the background, so that later messages can't overtake this one. The previous name
        // stays until the new one has loaded.
        message.data.name = this.lockInfo?.name;
        this.lockInfo = message.data;
        loadName(message.data);
        break;
      case ble.BLE_P_CMD_PASS_VERIFY_RET:
        // A new management session starts. Requests of the previous one may still be pending, because
        // Bluetooth doesn't report a lost connection.
        this.requests.handleDisconnect();
        // A failed refresh of the previous session must not block the commands of this one.
        this.refreshToRetry = undefined;
        break;
      case ble.BLE_P_CMD_USER_LIST_RET:
        message.data = mergeRecords(this.lockUsers ?? [], message.data);
        this.lockUsers = message.data;
        break;
      case ble.BLE_P_CMD_KEY_LIST_RET:
        // The message lists only the keys of one user, so the others are kept.
        message.data = mergeRecords(this.lockKeys, message.data);
        this.lockKeys = [...new Set([...this.lockKeys, ...message.data])];
        break;
      case ble.BLE_P_CMD_SET_PARAM_RET:
      case ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_RET:
        this.updateNetworkState(message.data);
        break;
      case ble.BLE_P_CMD_SNTP_RET:
        // The lock gets the time over its Wi-Fi, so the result is also the state of the Wi-Fi.
        this.networkState = message.data.retCode;
        if (this.lockInfo && message.data.timeStamp !== undefined) {
          this.lockInfo.timeZone.timeZone = message.data.timeZone;
          this.lockInfo.timeZone.timeStamp = message.data.timeStamp;
          saveLockClock(this.lockSn, message.data.timeStamp);
        }
        break;
    }
  }

  private updateNetworkState({ paramID, retCode }: { paramID: number; retCode: number }) {
    if (paramID === ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED && retCode === 0) {
      // The lock's Wi-Fi was turned on or off, so the previous state is outdated.
      this.networkState = undefined;
    } else if (paramID === ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING && retCode <= 1) {
      // After a failure (a higher code), the lock stays on its previous network.
      this.networkState = retCode;
    }
  }

  private switchToLock(lockSn: string) {
    if (lockSn && lockSn !== this.lockSn) {
      this.lockSn = lockSn;
      this.lockInfo = undefined;
      this.lockUsers = undefined;
      this.lockKeys = [];
      this.refreshToRetry = undefined;
      this.networkState = undefined;
      this.deviceProfile = undefined;
      this.UIProfile = undefined;
      this.featuresProfile = undefined;
    }
  }

  // Commands. The numbers in their payloads are defined by the lock's protocol.

  sendGetLockInfoFromLock() {
    return this.send(ble.BLE_P_CMD_SYS_CONFIG_REQ, [1]);
  }

  readonly readLockInfo = () =>
    this.requests.sendAndWait(() => this.sendGetLockInfoFromLock(), ble.BLE_P_CMD_SYS_CONFIG_RET);

  sendVerifyManageLockPwd(password: string) {
    this.hasFactoryPassword = password === settings.initialAdminPassword;
    return this.send(ble.BLE_P_CMD_PASS_VERIFY_REQ, async () => [
      1,
      ...(await this.channel.AESEncryptPwd(password)),
      0,
    ]);
  }

  /** Requests the lock's model. The payload identifies this phone. */
  sendGetDeviceInfoReq() {
    return this.send(ble.BLE_CMD_DEVICE_INFO_REQ, async () => [
      ...uidBytes(await this.channel.getCertId()),
      isiOS() ? 1 : 2,
    ]);
  }

  /** Keeps the lock in management mode. */
  sendHeartBeatData() {
    return this.send(ble.BLE_P_CMD_HEART_BEAT_RET, [0]);
  }

  /** Ends management mode and disconnects, even if the command fails. */
  sendExitManage() {
    managementIdleTimer.stop();
    return this.run(DomainType.SEND_MESSAGE_TO_LOCK, async () => {
      try {
        await this.channel.sendMessage(ble.BLE_P_CMD_POWER_OFF_REQ, [0]);
      } finally {
        this.channel.closeLinkSoon();
      }
    });
  }

  /** Disconnects after `delay` milliseconds, without sending a command. */
  endManage(delay?: number) {
    managementIdleTimer.stop();
    this.channel.closeLinkSoon(delay);
  }

  protected override dispose() {
    managementIdleTimer.stop();
    this.stopWatchingLink();
    this.requests.disposeAll();
    this.channel.closeLink();
  }
}

/**
 * Message handler for `PeripheralBleService`. Looks up the controller for each message, because sign-out
 * replaces the controller.
 */
export function handleLockMessage(command: number, payload: Uint8Array) {
  managedLock().handleMessage(command, payload);
}

async function loadName(lock: LockSysConfig): Promise<void> {
  try {
    const [card] = await DBUtils.getCardDeviceInfoHelper().getDeviceInfoBySn(lock.lockSn);
    runInAction(() => {
      lock.name = card?.name ?? undefined;
    });
  } catch (error) {
    Log_W('The name of the lock could not be loaded', error);
  }
}

export const managedLock = () => BleMessageController.getInstance();
