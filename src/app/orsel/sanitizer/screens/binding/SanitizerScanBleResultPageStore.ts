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

/** Milliseconds. The phone itself stops a little earlier. */
const SCAN_DURATION_MS = 30_000;
const NATIVE_SCAN_TIMEOUT_MS = 29_000;
const REFRESH_INTERVAL_MS = 1000;
const CONNECT_TIMEOUT_MS = 10_000;

/** What the user reads when a sanitizer can't be had, by the code of the failure. */
const reasons = {
  [ble.NOT_FOUND_DEVICE]: 'noScanDevicesPopContent',
  [ble.BLE_DISCONNECTED]: 'disconnectDevicePopContent',
  [ble.BLE_OFF]: 'bleNotOpenPopContent',
  [ble.BLUETOOTH_NOT_OPEN]: 'bleNotOpenPopContent',
} as const;
type Reason = (typeof reasons)[keyof typeof reasons] | 'connectFailedPopContent';
const reasonFor = (code: BaseException['code']): Reason =>
  (reasons as Partial<Record<string, Reason>>)[String(code)] ?? 'connectFailedPopContent';

/** Finds sanitizers without a screen that are ready for their first phone, and lets the user pick one. */
export class SanitizerScanBleResultPageStore extends BasePageStore {
  readonly name = 'SanitizerScanBleResultPageStore';
  @observable accessor scan: 'waiting' | 'running' | 'stopped' = 'waiting';
  /** Those on show. New ones join them once a second at most, not under the user's finger. */
  @observableRef accessor devices: readonly DiscoveredSanitizer[] = [];
  private readonly found = new Map<string, DiscoveredSanitizer>();
  private readonly readiness = new BleReadiness(this);
  private stopRefreshing = () => {};
  private isConnecting = false;
  /** The next screen goes on over it. */
  private isConnectionHandedOver = false;

  constructor(private readonly profile: DeviceProfile) {
    super();
  }

  override componentDidMount(): void {
    this.addListener(EventType.EVENT_TYPE_ON_DISCOVER_DEVICE, (device) => {
      if (isPairing(device)) {
        this.found.set(device.mac, device);
      }
    });
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (state) => {
      if (state === ble.BLE_OFF && !this.isConnecting) {
        this.showFailureAndLeave('bleNotOpenPopContent');
      }
    });
    this.untilUnmount(() => sanitizers().stopScan());
    this.begin();
  }

  private async begin() {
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
    if (this.isUnmounted) {
      return;
    }
    const { BleMark: marks = '', BleManufacturerId: bleManufacturerId = '' } = this.profile;
    this.scan = 'running';
    this.request(
      sanitizers().scanDevices(
        { marks, bleManufacturerId, timeout: NATIVE_SCAN_TIMEOUT_MS },
        undefined,
      ),
    );
    this.stopRefreshing = this.runEvery(REFRESH_INTERVAL_MS, () => {
      if (this.found.size > this.devices.length) {
        this.devices = [...this.found.values()];
      }
    });
    this.runAfter(SCAN_DURATION_MS, () => {
      this.stopScanning();
      if (this.devices.length === 0) {
        this.promptToRescan();
      }
    });
  }

  @action private stopScanning() {
    this.scan = 'stopped';
    this.stopRefreshing();
  }

  private promptToRescan() {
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
    this.stopScanning();
    const attempt = new AbortController();
    const abort = () => attempt.abort();
    this.untilUnmount(() => {
      abort();
      if (!this.isConnectionHandedOver) {
        sanitizers().disConnected(mac);
      }
    });
    this.runAfter(CONNECT_TIMEOUT_MS, abort);
    this.isConnecting = true;
    const meeting = this.request(connectAndReadBindData(mac, this.profile, attempt.signal), {
      onSuccess: (bindData) => {
        this.isConnectionHandedOver = true;
        const { profile: deviceProfile } = this;
        this.pageView.replace('sanitizerBindResultPage', { deviceProfile, bindData });
      },
      onFailure: ({ code }) => this.showFailureAndLeave(reasonFor(code)),
      shouldSkipToast: true,
    });
    await this.showLoadingWhile(meeting, {
      delay: 0,
      message: strings('sanitizerScanQRBindGuidePage.connectingDevice'),
      // They may want the next one on the list.
      onDismiss: abort,
    });
    this.isConnecting = false;
  }

  private showFailureAndLeave(reason: Reason) {
    showPopupAndGoBack(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings(`sanitizerBindResultPage.${reason}`),
      cancelable: true,
    });
  }
}

/** Ready for its first phone. Others of its make are around too. */
const isPairing = ({ manufacturerData: [first, second] }: DiscoveredSanitizer) =>
  first === 1 && second === 1;

async function connectAndReadBindData(
  mac: string,
  profile: DeviceProfile,
  signal: AbortSignal,
): Operation<BindData> {
  // The phone looks for one thing at a time.
  await sanitizers().stopScan();
  const link = await sanitizers().connectOverBle(mac, profile, signal);
  return link.failure ? link : sanitizers().readBindDataOverBle(mac, signal);
}
