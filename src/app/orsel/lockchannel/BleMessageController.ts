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
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { settings } from '@orsel/foundation/settings';
import { saveLockClock } from '@orsel/foundation/storage/lockTimeZone';
import { forgetLock } from '@orsel/lockfamilies/tolvin/forgetLock';
import { createMutex } from '@platform/mutex';
import { observable, observableRef, runInAction } from 'mobx';
import { CommandSender } from './CommandSender';
import { emitResultEvent } from './emitResultEvent';
import { type Deletion, hasDeletedPhone } from './hasDeletedPhone';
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

const end = () => BleMessageController.setInstanceNull();

/** The lock that is being managed: what it has told so far, and its messages as they come. */
export class BleMessageController extends CommandSender {
  /** None before the lock has told its configuration; a new record each time that it does. */
  @observableRef accessor lockInfo: LockSysConfig | undefined;
  @observableRef accessor lockUsers: readonly LockUserRecord[] | undefined;
  /** Those of which it has told so far, whoever has them now. */
  private lockKeys: readonly LockKeyRecord[] = [];
  /**
   * How it got on with its network when it last told: 0 connected, 1 connecting, 100 not found, 101 refused.
   */
  @observable accessor networkState: number | undefined;
  lockSn = '';
  /** True until the owner replaces the factory password, which all new locks share. The lock doesn't report this. */
  hasFactoryPassword = false;
  /** The last of each kind, by the code of its answer. */
  readonly deletions = new Map<number, Deletion>();

  /** The lock's card, which says where the phone's key for it lies; null while a lock is added. */
  selectLockDetail: { readonly useKeyType: number } | null = null;
  // Of the lock's model, by the home screen of management mode for the screens under it
  deviceProfile: DeviceProfile | undefined;
  UIProfile: UIProfile | undefined;
  featuresProfile: FeaturesProfile | undefined;

  // An iPhone that has left the lock's network goes on sending for a minute. Where a silent lock has its link ended,
  // whoever wants that learns it at once, and makes a new one.
  readonly requests = new LockRequests(() => this.channel.tcpSocketDisconnect(false));
  /** For orders that build on what the former one has changed. */
  readonly runExclusive = createMutex();
  /** Has the lock tell what the last of them may have changed, where it hasn't yet. */
  pendingRead: (() => Operation<unknown>) | undefined;
  private readonly stopWatchingLink = AppEventBus.addListener(
    EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
    (status) => status === DISCONNECT && this.requests.handleDisconnect(),
  );

  constructor() {
    super();
    onSignOut(end);
  }

  /** A message of the lock, as it came. */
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
    this.forgetLockIfPhoneDeleted(message);
  }

  /**
   * The account lists a lock for as long as that knows this phone, whoever waits for its answers. Also for one
   * that was lost, once it is known what it has said.
   */
  async forgetLockIfPhoneDeleted(message: LockMessage): Promise<void> {
    const { lockSn, deletions, selectLockDetail } = this;
    const deletion = deletions.get(message.cmd);
    try {
      if (await hasDeletedPhone(message, deletion, selectLockDetail?.useKeyType)) {
        await forgetLock(lockSn);
      }
    } catch (error) {
      Log_W('A lock may stay that has lost this phone', error);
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
        // The name is looked up again, but no other message may overtake this one meanwhile.
        message.data.name = this.lockInfo?.name;
        this.lockInfo = message.data;
        findName(message.data);
        break;
      case ble.BLE_P_CMD_PASS_VERIFY_RET:
        // A stay begins. Over Bluetooth nobody tells that the link of the last one has ended.
        this.requests.handleDisconnect();
        // What the lock never tells would hold up every order of this one too.
        this.pendingRead = undefined;
        break;
      case ble.BLE_P_CMD_USER_LIST_RET:
        message.data = mergeRecords(this.lockUsers ?? [], message.data);
        this.lockUsers = message.data;
        break;
      case ble.BLE_P_CMD_KEY_LIST_RET:
        message.data = mergeRecords(this.lockKeys, message.data);
        this.lockKeys = [...new Set([...this.lockKeys, ...message.data])];
        break;
      case ble.BLE_P_CMD_SET_PARAM_RET:
      case ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_RET:
        this.updateNetworkState(message.data);
        break;
      case ble.BLE_P_CMD_SNTP_RET:
        this.networkState = message.data.retCode;
        if (this.lockInfo && message.data.timeStamp !== undefined) {
          // The date screen holds this very record.
          this.lockInfo.timeZone.timeZone = message.data.timeZone;
          this.lockInfo.timeZone.timeStamp = message.data.timeStamp;
          saveLockClock(this.lockSn, message.data.timeStamp);
        }
        break;
    }
  }

  private updateNetworkState({ paramID, retCode }: { paramID: number; retCode: number }) {
    if (paramID === ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED && retCode === 0) {
      this.networkState = undefined;
    } else if (paramID === ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING && retCode <= 1) {
      // One that it can't join leaves it where it was.
      this.networkState = retCode;
    }
  }

  /** What is known of the former lock must not be taken for this one's. */
  private switchToLock(lockSn: string) {
    if (lockSn && lockSn !== this.lockSn) {
      this.lockSn = lockSn;
      this.lockInfo = undefined;
      this.lockUsers = undefined;
      this.lockKeys = [];
      this.pendingRead = undefined;
      this.networkState = undefined;
      this.deviceProfile = undefined;
      this.UIProfile = undefined;
      this.featuresProfile = undefined;
    }
  }

  // Commands

  sendGetLockInfoFromLock() {
    return this.send(ble.BLE_P_CMD_SYS_CONFIG_REQ, [1]);
  }

  /** The same, and waits for it. */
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

  /** Tells the lock whose phone this is, too. */
  sendGetDeviceInfoReq() {
    return this.send(ble.BLE_CMD_DEVICE_INFO_REQ, async () => [
      ...uidBytes(await this.channel.getCertId()),
      isiOS() ? 1 : 2,
    ]);
  }

  /** The lock stays in management mode. */
  sendHeartBeatData() {
    return this.send(ble.BLE_P_CMD_HEART_BEAT_RET, [0]);
  }

  // The end of management

  /** Sends the lock out of management mode. The link ends too, whether or not the lock hears it. */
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

  /** For a lock that leaves by itself, to change its firmware. `delay`: milliseconds that it may need for that. */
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

/** Where `PeripheralBleService` brings the lock's messages: to the controller of the moment. */
export function handleLockMessage(command: number, payload: Uint8Array) {
  managedLock().handleMessage(command, payload);
}

/** A lock has the name that the user gave it as long as its card is stored. */
async function findName(lock: LockSysConfig): Promise<void> {
  try {
    const [card] = await DBUtils.getCardDeviceInfoHelper().getDeviceInfoBySn(lock.lockSn);
    runInAction(() => {
      lock.name = card?.name ?? undefined;
    });
  } catch (error) {
    Log_W('The lock goes without its name', error);
  }
}

export const managedLock = () => BleMessageController.getInstance();
