import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { endWithAccount } from '@orsel/foundation/session/accountServices';
import { Config } from '@orsel/foundation/session/Config';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { addUser } from './addUser';
import { BleConstant } from './BleConstant';
import {
  getAccessory,
  getUserList,
  leaveSanitizer,
  removeUser,
  setDeviceDisplayName,
} from './cloudRecords';
import { isUploadedToday, uploadRunRecord } from './runRecord';
import { SanitizerCommandController } from './SanitizerCommandController';
import { sanitizerManagement as managed } from './SanitizerManagement';
import type { AccessoryMessage, SanitizerMessage } from './SanitizerMessage';
import { sendMqttDataToAccessory } from './sending';

const { APP_2_DEV_REQUEST_MANAGEMENT, APP_2_DEV_CANCEL_MANAGEMENT } = BleConstant.ACCESSORY_MSG_CMD;
const SENT = DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE;

/** How often one visit to a sanitizer asks its accessory. */
const MOST_REQUESTS = 4;

const end = () => SanitizerLocalController.setInstanceNull();

/**
 * Air sanitizers. One of them at a time is managed, from `setDeviceInfo` to `clearCache`. A command
 * reports only that it went out (false: the cloud's broker could not be reached); the sanitizer's
 * answer comes as EVENT_TYPE_ON_BLE_RECEIVE_DATA.
 */
export class SanitizerLocalController extends SanitizerCommandController {
  constructor() {
    super();
    endWithAccount(end);
  }

  protected override dropped() {
    managed.end();
  }

  // The sanitizer being managed

  setDeviceInfo(deviceInfo: CardDeviceInfoModel) {
    managed.deviceInfo = deviceInfo;
  }

  setAccessoryOnline(isOnline: boolean) {
    managed.accessoryOnline = isOnline;
  }

  /** Whether the sanitizer can be managed through its accessory now. */
  getAccessoryOnline(): boolean {
    return managed.accessoryOnline && managed.overMqtt;
  }

  /** A `MANAGEMENT_MODE` of BleConstant. */
  getManagementMode() {
    return managed.mode;
  }

  getIsBluetoothMode(): boolean {
    return managed.overBle;
  }

  isCurrentManagementDevMessage(message: SanitizerMessage | AccessoryMessage | null | undefined) {
    return managed.isFromManaged(message);
  }

  /** Puts off the question whether the user is still there. */
  checkManageTimeout() {
    managed.watchIdling();
  }

  clearCache() {
    managed.end();
  }

  /** Asks the accessory to let the phone manage the sanitizer through the cloud. */
  async requestRemoteManage(to: Receiver): Promise<void> {
    if (managed.isRemoteAuth || managed.remoteRequests >= MOST_REQUESTS) {
      return;
    }
    await this.report(SENT, to, () => {
      const isSent = sendMqttDataToAccessory({ cmd: APP_2_DEV_REQUEST_MANAGEMENT, value: '' });
      managed.remoteRequests += 1;
      return isSent;
    });
  }

  /** The message is out when this returns: `clearCache` may follow at once. */
  async cancelRemoteManage(to: Receiver): Promise<void> {
    managed.stopWatching();
    if (managed.isRemoteAuth) {
      await this.report(SENT, to, () =>
        sendMqttDataToAccessory({ cmd: APP_2_DEV_CANCEL_MANAGEMENT, value: '' }),
      );
    }
  }

  // What the cloud keeps. All but the last report its whole answer.

  getUserList(to: Receiver, sn: string, deviceModel: string) {
    return this.report(DomainType.SANITIZER_LOCAL_GET_DEVICE_USER_LIST, to, () =>
      getUserList(sn, deviceModel),
    );
  }

  /** Reports { resultData, toUserInfo }: the cloud's answer, and the new user's row. */
  addUser(to: Receiver, card: CardDeviceInfoModel, phoneNumber: string, countryCode: string) {
    return this.report(DomainType.SANITIZER_LOCAL_ADD_USER, to, () =>
      addUser(card, { phoneNumber, countryCode }, (authKeyLabel, userKeyLabel) =>
        this.buildLicenseRequest(authKeyLabel, userKeyLabel, locks.DEVICE_ROLE.NORMAL),
      ),
    );
  }

  /** Without a user it removes the one who is signed in; a user whose id is missing is a mistake. */
  deleteUser(to: Receiver, sn: string, deviceModel: string, ...user: [uid?: string | number]) {
    const [uid] = user.length > 0 ? user : [Config.getInstance().getUserId()];
    return this.report(DomainType.SANITIZER_LOCAL_DELETE_USER, to, () =>
      removeUser(sn, deviceModel, uid),
    );
  }

  setDeviceDisplayName(to: Receiver, sn: string, deviceModel: string, nickname: string) {
    return this.report(DomainType.SANITIZER_LOCAL_SET_DEVICE_NICK_NAME, to, () =>
      setDeviceDisplayName(sn, deviceModel, nickname),
    );
  }

  /** Takes the sanitizer off the account. */
  deleteDevice(to: Receiver, sn: string, deviceModel: string) {
    return this.report(DomainType.SANITIZER_LOCAL_UNBIND, to, () =>
      leaveSanitizer(sn, deviceModel),
    );
  }

  /** Asks the sanitizer how long it has run, unless the cloud has heard it today. */
  async getDeviceSystemRecord(to: Receiver, { sn }: CardDeviceInfoModel): Promise<void> {
    if (!(await isUploadedToday(sn))) {
      await this.command(to, BleConstant.CMD_GET_SYSTEM_RECORD);
    }
  }

  uploadDeviceSystemRecord(
    to: Receiver,
    sn: string,
    deviceModel: string,
    firVersion: number,
    ionRumtime: number,
    sysUseTime: number,
    strongUseTime: number,
    chargeTimes: number,
  ) {
    const counters = { ionRumtime, sysUseTime, strongUseTime, chargeTimes };
    return this.report(DomainType.SANITIZER_LOCAL_UPLOAD_DEVICE_SYSTEM_RECORD, to, () =>
      uploadRunRecord({ sn, deviceModel, firVersion, ...counters }),
    );
  }

  /** Reports the card's new state, or nothing when the sanitizer sits in no accessory. */
  getAccessoryOnlineStatus(to: Receiver, card: CardDeviceInfoModel) {
    return this.report(DomainType.SANITIZER_LOCAL_GET_EXT_DATA, to, () => getAccessory(card));
  }
}
