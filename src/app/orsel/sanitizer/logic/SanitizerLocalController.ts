import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { queued } from '@orsel/foundation/results/queued';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { addUser } from './addUser';
import { BleConstant } from './BleConstant';
import {
  getExtData,
  getUserList,
  removeUser,
  setDeviceDisplayName,
  unbindSanitizer,
} from './cloudRequests';
import { isUploadedToday, uploadRunRecord } from './runRecord';
import { SanitizerFirmwareController } from './SanitizerFirmwareController';
import { sanitizerManagement as managed } from './SanitizerManagement';
import { sendMqttDataToAccessory, sendMsg } from './sending';

const {
  EVENT_TYPE_ON_REFRESH_HOME_PAGE: DEVICES_CHANGED,
  EVENT_TYPE_ON_REFRESH_SANITIZER_USER_LIST: USERS_CHANGED,
} = EventType;
const { APP_2_DEV_REQUEST_MANAGEMENT, APP_2_DEV_CANCEL_MANAGEMENT } = BleConstant.ACCESSORY_MSG_CMD;

/** After this many unsuccessful requests, the phone sends no more until the accessory has reconnected. */
const MAX_CONSECUTIVE_REMOTE_REQUESTS = 4;

const resetInstance = () => SanitizerLocalController.setInstanceNull();

/**
 * Air sanitizers. One sanitizer at a time is managed, from `setDeviceInfo` to `clearCache`: over Bluetooth
 * near the phone, or remotely through its accessory. The parent classes contain the commands to the sanitizer.
 */
export class SanitizerLocalController extends SanitizerFirmwareController {
  constructor() {
    super();
    onNextSignOut(resetInstance);
  }

  protected override dispose() {
    // Frees this phone's place: the accessory accepts only a few phones at a time.
    this.cancelRemoteManage();
    managed.reset();
  }

  // The managed sanitizer

  /** Selects the sanitizer to manage. Sends nothing. */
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

  /** True if the accessory is online and lets this phone manage the sanitizer. */
  getAccessoryOnline(): boolean {
    return managed.accessoryOnline && managed.isRemoteAuth;
  }

  /** Returns one of the `MANAGEMENT_MODE` constants of `BleConstant`. */
  getManagementMode() {
    return managed.mode;
  }

  /** Also true in `BLE_AND_MQTT_MODE`. */
  getIsBluetoothMode(): boolean {
    return managed.canUseBle;
  }

  /** True after the sanitizer was told to download new firmware. It may be unreachable for a while. */
  isFetchingFirmware(): boolean {
    return managed.isFetchingFirmware;
  }

  /** Restarts the idle timeout of remote management. */
  checkManageTimeout() {
    managed.startIdleTimer();
  }

  /**
   * Resets the app's data about the managed sanitizer. Sends nothing to the accessory, so call
   * `cancelRemoteManage` first.
   */
  clearCache() {
    managed.reset();
  }

  /** Asks the accessory to let this phone manage the sanitizer remotely. */
  requestRemoteManage(): Operation<void> {
    return this.dispatch(async () => {
      if (
        managed.isRemoteAuth ||
        managed.remoteManageRequestCount >= MAX_CONSECUTIVE_REMOTE_REQUESTS
      ) {
        // Nothing is sent, but `dispatch` treats only `false` as a failure.
        return undefined;
      }
      const isSent = sendMqttDataToAccessory({ cmd: APP_2_DEV_REQUEST_MANAGEMENT, value: '' });
      managed.remoteManageRequestCount += 1;
      return isSent;
    });
  }

  /** Ends remote management. Sends the message synchronously, so that `clearCache` can follow immediately. */
  cancelRemoteManage(): Operation<void> {
    managed.stopIdleTimer();
    return this.run(DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE, () => {
      if (managed.isRemoteAuth) {
        sendMqttDataToAccessory({ cmd: APP_2_DEV_CANCEL_MANAGEMENT, value: '' });
      }
    });
  }

  // Data in the cloud

  getUserList(sn: string, deviceModel: string) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_DEVICE_USER_LIST, () =>
      getUserList(sn, deviceModel),
    );
  }

  /** Shares the sanitizer with another user. */
  @queued('sanitizer users')
  addUser(card: CardDeviceInfoModel, phoneNumber: string, countryCode: string) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_ADD_USER, USERS_CHANGED, () =>
      addUser(card, { phoneNumber, countryCode }, (authKeyLabel, userKeyLabel) =>
        this.buildLicenseRequest(authKeyLabel, userKeyLabel, locks.DEVICE_ROLE.NORMAL),
      ),
    );
  }

  @queued('sanitizer users')
  deleteUser(sn: string, deviceModel: string, uid: string | number | undefined) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_DELETE_USER, USERS_CHANGED, () =>
      removeUser(sn, deviceModel, uid),
    );
  }

  @queued()
  setDeviceDisplayName(sn: string, deviceModel: string, nickname: string) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_SET_DEVICE_NICK_NAME, DEVICES_CHANGED, () =>
      setDeviceDisplayName(sn, deviceModel, nickname),
    );
  }

  /** Removes the sanitizer from the account. */
  @queued()
  deleteDevice(sn: string, deviceModel: string) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_UNBIND, DEVICES_CHANGED, () =>
      unbindSanitizer(sn, deviceModel),
    );
  }

  /** Requests the sanitizer's usage counters, unless they have already been uploaded today. */
  getDeviceSystemRecord({ sn }: CardDeviceInfoModel): Operation<void> {
    return this.dispatch(async () =>
      (await isUploadedToday(sn)) ? undefined : sendMsg(BleConstant.CMD_GET_SYSTEM_RECORD),
    );
  }

  /** Uploads the usage counters. `ionRumtime`: operating time of the ion output. */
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

  /** Returns the card's new `extData`, which describes the accessory. Undefined if no accessory is online. */
  getAccessoryOnlineStatus(card: CardDeviceInfoModel) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_EXT_DATA, () => getExtData(card));
  }
}

export const sanitizers = () => SanitizerLocalController.getInstance();
