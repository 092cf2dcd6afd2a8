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

/** Milliseconds in which a sanitizer that is near is found, and then connected. */
const CONNECT_TIMEOUT_MS = 10_000;

/** The part of a model's profile that tells how it is found. */
type BleProfile = Pick<DeviceProfile, 'advInfo'> | null;

const { EVENT_TYPE_ON_REFRESH_HOME_PAGE: DEVICES } = EventType;

const bleService = () => BleService.getInstance();

/**
 * Sanitizers near the phone. The first five operations go a whole road: they ask, wait for the answers
 * and repeat what was missed.
 */
export abstract class SanitizerBleController extends SanitizerCommandController {
  /**
   * Finds the sanitizer with this address and opens the link to it. The code of a failure is the
   * `BLUETOOTH_…` state that is in the way, or the state of the link, such as NOT_FOUND_DEVICE.
   */
  connectOverBle(macAddr: string, profile: BleProfile, signal?: AbortSignal) {
    const model = bluetooth.toBleSanitizerModel(macAddr, profile);
    return this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.scanAndConnect(model, { timeoutMs: CONNECT_TIMEOUT_MS, signal }),
    );
  }

  /**
   * Over an open link: has one of the user's sanitizers take this phone's commands. Else the link ends,
   * and the code of the failure may be a `SanitizerReturnCode`.
   */
  authenticateOverBle(card: CardDeviceInfoModel) {
    return this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.disconnectOnFailure(card.macAddr, () => authenticate(card)),
    );
  }

  /**
   * By which a sanitizer knows its users' phones, near and far; it is kept while the sanitizer is managed.
   * The cloud refuses it to whoever has lost the sanitizer.
   */
  async loadAuthKey(card: CardDeviceInfoModel): Operation<unknown> {
    const outcome = await this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      sanitizerManagement.getLocalAuthKey(card),
    );
    if (outcome.failure?.code === errorCodes.ERROR_HTTP_USER_NOT_AUTH) {
      AppEventBus.emit(DEVICES);
    }
    return outcome;
  }

  /** Over an open link: asks a sanitizer that shows no code for what `bindNearby` wants to know. */
  readBindDataOverBle(mac: string, signal?: AbortSignal) {
    return this.run(DomainType.SANITIZER_LOCAL_CONNECT_DEVICE, () =>
      bluetooth.disconnectOnFailure(mac, () => readBindData(mac, signal)),
    );
  }

  /**
   * Over an open link: puts a new sanitizer into the account. The link stays, for somebody may want to
   * give the sanitizer a network; after a failure it ends. ERR_SANITIZER_NOT_REGISTERED is one of those.
   */
  bindOverBle(data: BindData, profile: DeviceProfile, signal?: AbortSignal) {
    return this.runAndEmit(DomainType.SANITIZER_LOCAL_BIND_DEVICE, DEVICES, () =>
      bluetooth.disconnectOnFailure(data.deviceMac, async () =>
        bindDevice(await readNewSanitizer(data, profile), this.createLicenseRequest, signal),
      ),
    );
  }

  // The phone

  /** One of the first four `BLUETOOTH_…` states. */
  getBleStatus() {
    return this.run(DomainType.SANITIZER_LOCAL_GET_BEL_STATUS, bluetooth.getBleStatus);
  }

  /** Gives true when Bluetooth is on afterwards. */
  openAndroidBle() {
    return this.run(DomainType.SANITIZER_MANAGER_OPEN_ANDROID_NATIVE_BLE, () =>
      bleService().openAndroidBle(),
    );
  }

  iosToBluetoothSettingPage(): void {
    new SystemManager().iosToBluetoothSettingPage();
  }

  gpsIsOpen() {
    return this.run(DomainType.SANITIZER_LOCAL_CHECK_GPS_IS_OPEN, () =>
      new SystemManager().gpsIsOpen(),
    );
  }

  /** Gives true when the location services are on afterwards. */
  oenGpsView() {
    return this.run(DomainType.SANITIZER_LOCAL_REQUEST_OPEN_GPS, () =>
      new SystemManager().oenGpsView(),
    );
  }

  // The link. What is found, and what becomes of a link, comes as an event

  /** For one sanitizer, so many milliseconds, or for all of a kind. */
  scanDevices(...scan: SanitizerScan) {
    return this.run(DomainType.SANITIZER_LOCAL_SCAN_DEVICE, () =>
      bleService().scanDevices(...scan),
    );
  }

  stopScan() {
    return this.run(DomainType.SANITIZER_LOCAL_STOP_SCAN_DEVICE, () => bleService().stopScan());
  }

  disConnected(mac = '') {
    return this.run(DomainType.SANITIZER_LOCAL_NOT_CONNECT, () => bleService().disConnected(mac));
  }

  // Binding

  /** Reads the sanitizer's own code or a general device code. Gives nothing when the cloud knows no address. */
  getBindData(text: string) {
    return this.run(DomainType.SANITIZER_LOCAL_PARSE_BIND_QR_DATA, () =>
      isSanitizerCode(text) ? readSanitizerCode(text) : readGeneralCode(text),
    );
  }

  private readonly createLicenseRequest = (authKeyLabel: string, userKeyLabel: string) =>
    this.buildLicenseRequest(authKeyLabel, userKeyLabel);
}
