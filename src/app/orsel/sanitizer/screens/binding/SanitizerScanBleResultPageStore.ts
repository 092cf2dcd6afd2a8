/*
 * Takes the user from a Bluetooth scan to an open connection with one sanitizer. Once permissions,
 * Bluetooth and location are ready, discovery events fill `found`, and a timer copies it to the
 * observable `devices`. `connect` freezes the list, connects, reads the binding data and replaces
 * this screen with the one that binds. Until that handover this store owns the connection, and its
 * cleanups stop the scan and disconnect when the user leaves.
 */
import { requestLocationPermission } from '@orsel/cloud/permissions/PermissionUtils';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import type { DiscoveredSanitizer } from '@platform/native/BleModule';
import { action, actionBound, observable, observableRef } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { BindData } from '../../logic/binding/BindData';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { BleReadiness } from '../BleReadiness';

const SCAN_DURATION_MS = 30_000;
/** Shorter than `SCAN_DURATION_MS`, so that the phone is ready for the next scan when the user starts it. */
const NATIVE_SCAN_TIMEOUT_MS = 29_000;
const REFRESH_INTERVAL_MS = 1000;
/**
 * Covers the whole attempt, from stopping the scan to reading the binding data, because one signal
 * is used throughout.
 */
const CONNECT_TIMEOUT_MS = 10_000;

const textKeyByErrorCode = {
  [ble.NOT_FOUND_DEVICE]: 'noScanDevicesPopContent',
  [ble.BLE_DISCONNECTED]: 'disconnectDevicePopContent',
  // Bluetooth was turned off meanwhile, or was already off.
  [ble.BLE_OFF]: 'bleNotOpenPopContent',
  [ble.BLUETOOTH_NOT_OPEN]: 'bleNotOpenPopContent',
} as const;
type ErrorTextKey =
  (typeof textKeyByErrorCode)[keyof typeof textKeyByErrorCode] | 'connectFailedPopContent';
/**
 * Object keys are strings, so the code is converted before the lookup. A code that isn't in the
 * table, or is undefined, gives `connectFailedPopContent`.
 */
const getErrorTextKey = (code: BaseException['code']): ErrorTextKey =>
  (textKeyByErrorCode as Partial<Record<string, ErrorTextKey>>)[String(code)] ??
  'connectFailedPopContent';

/** Finds sanitizers in pairing mode that have no screen, and connects to the selected one. */
export class SanitizerScanBleResultPageStore extends BasePageStore {
  readonly name = 'SanitizerScanBleResultPageStore';
  @observable accessor scanState: 'waiting' | 'running' | 'stopped' = 'waiting';
  /** Updated at most once a second, because a list that keeps changing is hard to tap. */
  @observableRef accessor devices: readonly DiscoveredSanitizer[] = [];
  /**
   * Keyed by MAC address, so a sanitizer that is discovered repeatedly keeps one entry and its
   * place in the list. Not observable: the screen changes only when `devices` is replaced.
   */
  private readonly found = new Map<string, DiscoveredSanitizer>();
  private readonly readiness = new BleReadiness(this);
  /**
   * Does nothing until `startScan` replaces it.
   */
  private stopRefreshing = () => {};
  private isConnecting = false;
  /** True if the next screen uses the connection, which then has to stay open. */
  private isConnectionHandedOver = false;

  constructor(private readonly profile: DeviceProfile) {
    super();
  }

  /**
   * The listeners and the cleanup are registered before the scan is prepared, so no early
   * discovery is missed and leaving during the prompts is covered too.
   */
  override componentDidMount(): void {
    this.addListener(EventType.EVENT_TYPE_ON_DISCOVER_DEVICE, (device) => {
      if (isPairing(device)) {
        this.found.set(device.mac, device);
      }
    });
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (state) => {
      // While connecting, the failed request reports the loss of Bluetooth itself, and a second
      // popup would cover the first.
      if (state === ble.BLE_OFF && !this.isConnecting) {
        this.showFailureAndLeave('bleNotOpenPopContent');
      }
    });
    this.addCleanup(() => sanitizers().stopScan());
    this.prepareAndScan();
  }

  private async prepareAndScan() {
    if (!(await requestLocationPermission())) {
      this.pageView.showHUDMessage(
        strings('sanitizerDeviceDetailPage.getPositionPermissionFailedTip'),
      );
      return;
    }
    if (await this.readiness.ensure()) {
      this.startScan();
    } else {
      this.pageView.goBack();
    }
  }

  @action private startScan() {
    // The user may have left while the permission prompts were open.
    if (this.isUnmounted) {
      return;
    }
    const { BleMark: marks = '', BleManufacturerId: bleManufacturerId = '' } = this.profile;
    this.scanState = 'running';
    // Not awaited, because the sanitizers arrive as discovery events.
    this.request(
      sanitizers().scanDevices(
        { marks, bleManufacturerId, timeout: NATIVE_SCAN_TIMEOUT_MS },
        // React Native on Android requires all arguments.
        undefined,
      ),
    );
    this.stopRefreshing = this.runEvery(REFRESH_INTERVAL_MS, () => {
      // Comparing sizes is enough, because entries are never removed: with 3 found and 2 shown,
      // all 3 are copied. New data for a known sanitizer doesn't cause an update.
      if (this.found.size > this.devices.length) {
        this.devices = [...this.found.values()];
      }
    });
    // Also fires if the user is already connecting. The prompt can't appear then, because the
    // selected sanitizer is in `devices`.
    this.runAfter(SCAN_DURATION_MS, () => {
      this.showStoppedState();
      if (this.devices.length === 0) {
        this.promptToRescan();
      }
    });
  }

  /** Only updates the screen. The scan itself ends after a timeout, or in `connectAndReadBindData`. */
  @action private showStoppedState() {
    this.scanState = 'stopped';
    this.stopRefreshing();
  }

  private promptToRescan() {
    // Not cancelable, so the user has to choose between going back and scanning again.
    this.pageView.showWarnPopup({
      content: strings('sanitizerScanBleResultPage.scanNoDevicesTip'),
      cancelable: false,
      canBtnTxt: strings('common.backTxt'),
      canBtnOnPress: () => this.pageView.goBack(),
      confirmBtnTxt: strings('sanitizerScanBleResultPage.restartScanTip'),
      confirmBtnOnPress: () => this.startScan(),
    });
  }

  @actionBound async connect({ mac }: DiscoveredSanitizer): Promise<void> {
    this.showStoppedState();
    // A new controller for each attempt, so that canceling one doesn't affect the next.
    const controller = new AbortController();
    const abort = () => controller.abort();
    this.addCleanup(() => {
      abort();
      if (!this.isConnectionHandedOver) {
        sanitizers().disConnected(mac);
      }
    });
    this.runAfter(CONNECT_TIMEOUT_MS, abort);
    this.isConnecting = true;
    const connecting = this.request(connectAndReadBindData(mac, this.profile, controller.signal), {
      onSuccess: (bindData) => {
        // Has to be set before `replace`, because closing this screen runs the cleanup above,
        // which would otherwise disconnect the sanitizer that the next screen is about to bind.
        this.isConnectionHandedOver = true;
        const { profile: deviceProfile } = this;
        this.pageView.replace('sanitizerBindResultPage', { deviceProfile, bindData });
      },
      onFailure: ({ code }) => this.showFailureAndLeave(getErrorTextKey(code)),
      shouldSkipToast: true,
    });
    await this.showLoadingWhile(connecting, {
      delay: 0,
      message: strings('sanitizerScanQRBindGuidePage.connectingDevice'),
      // `onFailure` isn't called after a cancel, so the user can select another sanitizer.
      onDismiss: abort,
    });
    // Reached after success, failure or cancel, so the listener reacts to Bluetooth being turned
    // off again.
    this.isConnecting = false;
  }

  /**
   * The keys are looked up below `sanitizerBindResultPage`, so a new entry in `textKeyByErrorCode`
   * needs its text there.
   */
  private showFailureAndLeave(textKey: ErrorTextKey) {
    showPopupAndGoBack(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings(`sanitizerBindResultPage.${textKey}`),
      cancelable: true,
    });
  }
}

/**
 * Missing bytes are undefined and don't match: `[1, 1, 5]` passes, while `[1, 0]` and `[]` don't.
 */
const isPairing = ({ manufacturerData: [first, second] }: DiscoveredSanitizer) =>
  first === 1 && second === 1;

async function connectAndReadBindData(
  mac: string,
  profile: DeviceProfile,
  signal: AbortSignal,
): Operation<BindData> {
  // `connectOverBle` starts its own scan, but the phone can only run one at a time.
  await sanitizers().stopScan();
  const connection = await sanitizers().connectOverBle(mac, profile, signal);
  // A failed connection is returned unchanged, so that its code still selects the error text in
  // `connect`.
  return connection.failure ? connection : sanitizers().readBindDataOverBle(mac, signal);
}
