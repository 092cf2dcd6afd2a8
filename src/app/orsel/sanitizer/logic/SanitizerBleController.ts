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
import { isSanitizerCode, readGeneralCode, readSanitizerCode } from './binding/bindCodes';
import { bindDevice } from './binding/bindDevice';
import { readBindData, readNewSanitizer } from './binding/readNewSanitizer';
import { authenticate } from './bluetooth/authentication';
import * as bluetooth from './bluetooth/bluetooth';
import { SanitizerCommandController } from './SanitizerCommandController';
import { sanitizerManagement } from './SanitizerManagement';

/** Timeout for each of the two steps: the scan and the connection attempt. */
const CONNECT_TIMEOUT_MS = 10_000;

/** The part of the device profile that is needed to find a sanitizer. */
type BleProfile = Pick<DeviceProfile, 'advInfo'> | null;

const { EVENT_TYPE_ON_REFRESH_HOME_PAGE: DEVICES_CHANGED } = EventType;

const bleService = () => BleService.getInstance();

/**
 * Bluetooth operations for sanitizers near the phone. The `…OverBle` methods wait for the sanitizer's answers
 * and retry if necessary.
 */
export abstract class SanitizerBleController extends SanitizerCommandController {
  /**
   * Scans for the sanitizer and connects to it. The code of a failure is one of the `BLUETOOTH_…` constants
   * or a connection state such as `NOT_FOUND_DEVICE`.
   */
  connectOverBle(macAddr: string, profile: BleProfile, signal?: AbortSignal) {
    const model = bluetooth.toBleSanitizerModel(macAddr, profile);
    return this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.scanAndConnect(model, { timeoutMs: CONNECT_TIMEOUT_MS, signal }),
    );
  }

  /**
   * Authenticates this phone with the connected sanitizer, which then accepts commands. Disconnects on failure.
   * The code of a failure may be a `SanitizerReturnCode`.
   */
  authenticateOverBle(card: CardDeviceInfoModel) {
    return this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.disconnectOnFailure(card.macAddr, () => authenticate(card)),
    );
  }

  /**
   * Loads the key that the sanitizer shares with its users' phones. It is required over Bluetooth and through
   * the cloud, and cached while the sanitizer is managed.
   */
  async loadAuthKey(card: CardDeviceInfoModel): Operation<unknown> {
    const outcome = await this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      sanitizerManagement.getLocalAuthKey(card),
    );
    if (outcome.failure?.code === errorCodes.ERROR_HTTP_USER_NOT_AUTH) {
      AppEventBus.emit(DEVICES_CHANGED);
    }
    return outcome;
  }

  /** Reads the data for `bindOverBle` from a connected sanitizer that can't show a QR code. */
  readBindDataOverBle(mac: string, signal?: AbortSignal) {
    return this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.disconnectOnFailure(mac, () => readBindData(mac, signal)),
    );
  }

  /**
   * Adds the connected sanitizer to the account. The connection stays open, because the user may want to set
   * up Wi-Fi next. Disconnects on failure. The code of a failure may be `ERR_SANITIZER_NOT_REGISTERED`.
   */
  bindOverBle(data: BindData, profile: DeviceProfile, signal?: AbortSignal) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_BIND_DEVICE, DEVICES_CHANGED, () =>
      bluetooth.disconnectOnFailure(data.deviceMac, async () =>
        bindDevice(await readNewSanitizer(data, profile), this.buildOwnerLicenseRequest, signal),
      ),
    );
  }

  // The phone's Bluetooth and location services

  /** Returns one of the `BLUETOOTH_…` constants. Doesn't check the location services; see `gpsIsOpen`. */
  getBleStatus() {
    return this.run(DomainType.SANITIZER_LOCAL_GET_BEL_STATUS, bluetooth.getBleStatus);
  }

  /** Asks the user to turn on Bluetooth. Returns true if it is on afterwards. */
  openAndroidBle() {
    return this.run(DomainType.SANITIZER_MANAGER_OPEN_ANDROID_NATIVE_BLE, () =>
      bleService().openAndroidBle(),
    );
  }

  iosToBluetoothSettingPage(): void {
    new SystemManager().iosToBluetoothSettingPage();
  }

  /** True if the location services are on. */
  gpsIsOpen() {
    return this.run(DomainType.SANITIZER_LOCAL_CHECK_GPS_IS_OPEN, () =>
      new SystemManager().gpsIsOpen(),
    );
  }

  /** Asks the user to turn on the location services. Returns true if they are on afterwards. */
  oenGpsView() {
    return this.run(DomainType.SANITIZER_LOCAL_REQUEST_OPEN_GPS, () =>
      new SystemManager().oenGpsView(),
    );
  }

  // Scanning and connecting. Results arrive as events.

  /** Scans for one sanitizer or for all sanitizers of a model. Timeouts are in milliseconds. */
  scanDevices(...scan: SanitizerScan) {
    return this.run(DomainType.SANITIZER_LOCAL_SCAN_DEVICE, () =>
      bleService().scanDevices(...scan),
    );
  }

  stopScan() {
    return this.run(DomainType.SANITIZER_LOCAL_STOP_SCAN_DEVICE, () => bleService().stopScan());
  }

  /** Disconnects from the sanitizer. */
  disConnected(mac = '') {
    return this.run(DomainType.SANITIZER_LOCAL_NOT_CONNECT, () => bleService().disConnected(mac));
  }

  // Binding

  /**
   * Parses the QR code of a sanitizer, or the general code that all kinds of devices can have. Returns
   * undefined if the cloud doesn't know the device.
   */
  getBindData(text: string) {
    return this.run(DomainType.SANITIZER_LOCAL_PARSE_BIND_QR_DATA, () =>
      isSanitizerCode(text) ? readSanitizerCode(text) : readGeneralCode(text),
    );
  }

  /** Without a role as third argument, the license is for the owner. */
  private readonly buildOwnerLicenseRequest = (authKeyLabel: string, userKeyLabel: string) =>
    this.buildLicenseRequest(authKeyLabel, userKeyLabel);
}
