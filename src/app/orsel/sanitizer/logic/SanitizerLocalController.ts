import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { queued } from '@orsel/foundation/results/queued';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { addUser } from './addUser';
import { BleConstant } from './BleConstant';
import {
  getAccessory,
  getUserList,
  removeUser,
  setDeviceDisplayName,
  unbindSanitizer,
} from './cloudRecords';
import { isUploadedToday, uploadRunRecord } from './runRecord';
import { SanitizerFirmwareController } from './SanitizerFirmwareController';
import { sanitizerManagement as managed } from './SanitizerManagement';
import { sendMqttDataToAccessory, sendMsg } from './sending';

const {
  EVENT_TYPE_ON_REFRESH_HOME_PAGE: DEVICES,
  EVENT_TYPE_ON_REFRESH_SANITIZER_USER_LIST: SANITIZER_USERS,
} = EventType;
const { APP_2_DEV_REQUEST_MANAGEMENT, APP_2_DEV_CANCEL_MANAGEMENT } = BleConstant.ACCESSORY_MSG_CMD;

/** How often one visit to a sanitizer asks its accessory. */
const MAX_REMOTE_REQUESTS = 4;

const resetInstance = () => SanitizerLocalController.setInstanceNull();

/**
 * Air sanitizers. One of them at a time is managed, from `setDeviceInfo` to `clearCache`: near the phone
 * over Bluetooth, and from afar through its accessory. The base classes have a topic each.
 */
export class SanitizerLocalController extends SanitizerFirmwareController {
  constructor() {
    super();
    onSignOut(resetInstance);
  }

  protected override dispose() {
    // The accessory has room for few phones.
    this.cancelRemoteManage();
    managed.reset();
  }

  // The sanitizer being managed

  setDeviceInfo(deviceInfo: CardDeviceInfoModel) {
    managed.deviceInfo = deviceInfo;
  }

  setAccessoryOnline(isOnline: boolean) {
    if (isOnline) {
      managed.accessoryOnline = true;
    } else {
      managed.resetAccessory();
    }
  }

  /** Whether the sanitizer can be managed through its accessory now. */
  getAccessoryOnline(): boolean {
    return managed.accessoryOnline && managed.canUseMqtt;
  }

  /** A `MANAGEMENT_MODE` of BleConstant. */
  getManagementMode() {
    return managed.mode;
  }

  getIsBluetoothMode(): boolean {
    return managed.canUseBle;
  }

  /** It fetches new firmware, and may be out of reach meanwhile. */
  isFetchingFirmware(): boolean {
    return managed.isFetchingFirmware;
  }

  /** Puts off the question whether the user is still there. */
  checkManageTimeout() {
    managed.startIdleTimer();
  }

  clearCache() {
    managed.reset();
  }

  /** Asks the accessory to let the phone manage the sanitizer through the cloud. */
  requestRemoteManage(): Operation<void> {
    return this.dispatch(async () => {
      if (managed.isRemoteAuth || managed.remoteRequests >= MAX_REMOTE_REQUESTS) {
        return undefined;
      }
      const isSent = sendMqttDataToAccessory({ cmd: APP_2_DEV_REQUEST_MANAGEMENT, value: '' });
      managed.remoteRequests += 1;
      return isSent;
    });
  }

  /** The message is out when this returns: `clearCache` may follow at once. */
  cancelRemoteManage(): Operation<void> {
    managed.stopIdleTimer();
    return this.run(DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE, () => {
      if (managed.isRemoteAuth) {
        sendMqttDataToAccessory({ cmd: APP_2_DEV_CANCEL_MANAGEMENT, value: '' });
      }
    });
  }

  // What the cloud keeps. All but the last give its whole answer.

  getUserList(sn: string, deviceModel: string) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_DEVICE_USER_LIST, () =>
      getUserList(sn, deviceModel),
    );
  }

  /** Gives the new user's row as `toUserInfo`. */
  @queued()
  addUser(card: CardDeviceInfoModel, phoneNumber: string, countryCode: string) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_ADD_USER, SANITIZER_USERS, () =>
      addUser(card, { phoneNumber, countryCode }, (authKeyLabel, userKeyLabel) =>
        this.buildLicenseRequest(authKeyLabel, userKeyLabel, locks.DEVICE_ROLE.NORMAL),
      ),
    );
  }

  /** Takes the sanitizer from another user. Fails for a row that has lost its user's id. */
  @queued()
  deleteUser(sn: string, deviceModel: string, uid: string | number | undefined) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_DELETE_USER, SANITIZER_USERS, () =>
      removeUser(sn, deviceModel, uid),
    );
  }

  @queued()
  setDeviceDisplayName(sn: string, deviceModel: string, nickname: string) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_SET_DEVICE_NICK_NAME, DEVICES, () =>
      setDeviceDisplayName(sn, deviceModel, nickname),
    );
  }

  /** Takes the sanitizer off the account. */
  @queued()
  deleteDevice(sn: string, deviceModel: string) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_UNBIND, DEVICES, () =>
      unbindSanitizer(sn, deviceModel),
    );
  }

  /** Asks the sanitizer how long it has run, unless the cloud has heard it today. */
  getDeviceSystemRecord({ sn }: CardDeviceInfoModel): Operation<void> {
    return this.dispatch(async () =>
      (await isUploadedToday(sn)) ? undefined : sendMsg(BleConstant.CMD_GET_SYSTEM_RECORD),
    );
  }

  uploadDeviceSystemRecord(
    sn: string,
    deviceModel: string,
    firVersion: number,
    ionRumtime: number,
    sysUseTime: number,
    strongUseTime: number,
    chargeTimes: number,
  ) {
    const counters = { ionRumtime, sysUseTime, strongUseTime, chargeTimes };
    return this.run(DomainType.SANITIZER_LOCAL_UPLOAD_DEVICE_SYSTEM_RECORD, () =>
      uploadRunRecord({ sn, deviceModel, firVersion, ...counters }),
    );
  }

  /** Gives the card's new state, or nothing when the sanitizer sits in no accessory. */
  getAccessoryOnlineStatus(card: CardDeviceInfoModel) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_EXT_DATA, () => getAccessory(card));
  }
}

export const sanitizers = () => SanitizerLocalController.getInstance();
