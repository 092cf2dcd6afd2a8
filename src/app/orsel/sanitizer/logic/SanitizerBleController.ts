import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { SanitizerScan } from '@platform/native/BleModule';
import { BleService } from './BleService';
import type { BindData } from './binding/BindData';
import { isOwnCode, readGeneralCode, readOwnCode } from './binding/bindCodes';
import { bindDevice } from './binding/bindDevice';
import { meetNewSanitizer, readBindData } from './binding/readNewSanitizer';
import { proveToOwn } from './bluetooth/authentication';
import * as bluetooth from './bluetooth/bluetooth';
import { SanitizerCommandController } from './SanitizerCommandController';
import { sanitizerManagement } from './SanitizerManagement';

/** Milliseconds in which a sanitizer that is near is found, and then connected. */
const PATIENCE = 10_000;

/** The part of a model's profile that tells how it is found. */
type Description = Pick<DeviceProfile, 'advInfo'> | null;

const { EVENT_TYPE_ON_REFRESH_HOME_PAGE: DEVICES } = EventType;

const links = () => BleService.getInstance();

/**
 * Sanitizers near the phone. The first five operations go a whole road: they ask, wait for the answers
 * and repeat what was missed.
 */
export abstract class SanitizerNearbyController extends SanitizerCommandController {
  /**
   * Finds the sanitizer with this address and opens the link to it. The code of a failure is the
   * `BLUETOOTH_…` state that is in the way, or the state of the link, such as NOT_FOUND_DEVICE.
   */
  connectNearby(macAddr: string, profile: Description, signal?: AbortSignal) {
    const model = bluetooth.bleSanitizerModel(macAddr, profile);
    return this.report(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.reach(model, { patience: PATIENCE, signal }),
    );
  }

  /**
   * Over an open link: has one of the user's sanitizers take this phone's commands. Else the link ends,
   * and the code of the failure may be a `SanitizerReturnCode`.
   */
  manageNearby(card: CardDeviceInfoModel) {
    return this.report(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.orHangUp(card.macAddr, () => proveToOwn(card)),
    );
  }

  /**
   * By which a sanitizer knows its users' phones, near and far; it is kept while the sanitizer is managed.
   * The cloud refuses it to whoever has lost the sanitizer.
   */
  async fetchKey(card: CardDeviceInfoModel): Operation<unknown> {
    const outcome = await this.report(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      sanitizerManagement.localAuthKey(card),
    );
    if (outcome.failure?.code === errorCodes.ERROR_HTTP_USER_NOT_AUTH) {
      AppEventBus.emit(DEVICES);
    }
    return outcome;
  }

  /** Over an open link: asks a sanitizer that shows no code for what `bindNearby` wants to know. */
  readBindDataNearby(mac: string, signal?: AbortSignal) {
    return this.report(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.orHangUp(mac, () => readBindData(mac, signal)),
    );
  }

  /**
   * Over an open link: puts a new sanitizer into the account. The link stays, for somebody may want to
   * give the sanitizer a network; after a failure it ends. ERR_SANITIZER_NOT_REGISTERED is one of those.
   */
  bindNearby(data: BindData, profile: DeviceProfile, signal?: AbortSignal) {
    return this.change(DomainType.SANITIZER_LOCAL_BIND_DEVICE, DEVICES, () =>
      bluetooth.orHangUp(data.deviceMac, async () =>
        bindDevice(await meetNewSanitizer(data, profile), this.licenseFor, signal),
      ),
    );
  }

  // The phone

  /** One of the first four `BLUETOOTH_…` states. */
  getBleStatus() {
    return this.report(DomainType.SANITIZER_LOCAL_GET_BEL_STATUS, bluetooth.getBleStatus);
  }

  /** Gives true when Bluetooth is on afterwards. */
  openAndroidBle() {
    return this.report(DomainType.SANITIZER_MANAGER_OPEN_ANDROID_NATIVE_BLE, () =>
      links().openAndroidBle(),
    );
  }

  iosToBluetoothSettingPage(): void {
    new SystemManager().iosToBluetoothSettingPage();
  }

  gpsIsOpen() {
    return this.report(DomainType.SANITIZER_LOCAL_CHECK_GPS_IS_OPEN, () =>
      new SystemManager().gpsIsOpen(),
    );
  }

  /** Gives true when the location services are on afterwards. */
  oenGpsView() {
    return this.report(DomainType.SANITIZER_LOCAL_REQUEST_OPEN_GPS, () =>
      new SystemManager().oenGpsView(),
    );
  }

  // The link. What is found, and what becomes of a link, comes as an event

  /** For one sanitizer, so many milliseconds, or for all of a kind. */
  scanDevices(...scan: SanitizerScan) {
    return this.report(DomainType.SANITIZER_LOCAL_SCAN_DEVICE, () => links().scanDevices(...scan));
  }

  stopScan() {
    return this.report(DomainType.SANITIZER_LOCAL_STOP_SCAN_DEVICE, () => links().stopScan());
  }

  disConnected(mac = '') {
    return this.report(DomainType.SANITIZER_LOCAL_NOT_CONNECT, () => links().disConnected(mac));
  }

  // Binding

  /** Reads the sanitizer's own code or a general device code. Gives nothing when the cloud knows no address. */
  getBindData(text: string) {
    return this.report(DomainType.SANITIZER_LOCAL_PARSE_BIND_QR_DATA, () =>
      isOwnCode(text) ? readOwnCode(text) : readGeneralCode(text),
    );
  }

  private readonly licenseFor = (authKeyLabel: string, userKeyLabel: string) =>
    this.buildLicenseRequest(authKeyLabel, userKeyLabel);
}
