import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ManagedSanitizerStore } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { BindData } from '../../logic/binding/BindData';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { BleReadiness } from '../BleReadiness';
import { unreachablePopup } from '../detail/connection/unreachablePopup';

const { DI_ZUO, R_M3_Ultra } = ble.DEVICE_ACCESSORY_TYPE;
const { NO_CONNECT, NO_SERVICE } = ble.NET_WORK_STATE;

/** For scanning and connecting together. */
const CONNECT_TIMEOUT_MS = 10_000;

/** Binds a sanitizer by its QR code, or by data that was read over an open connection. */
export class SanitizerBindResultPageStore extends ManagedSanitizerStore {
  readonly name = 'SanitizerBindResultPageStore';
  @observable accessor state: 'working' | 'bound' | 'failed' = 'working';
  private readonly readiness = new BleReadiness(this);
  /** True if the next screen uses the connection, which then has to stay open. */
  private isConnectionHandedOver = false;

  constructor(private readonly params: ParamsOf<'sanitizerBindResultPage'>) {
    super();
  }

  override componentDidMount(): void {
    const { bindData, QRResult } = this.params;
    if (bindData) {
      this.bind(bindData);
    } else {
      this.readCode(QRResult);
    }
  }

  private readCode(code: string) {
    return this.request(sanitizers().getBindData(code), {
      onSuccess: (data) => {
        if (data?.deviceMac) {
          this.connectAndBind(data);
        } else {
          this.fail(strings('sanitizerBindResultPage.deviceNotRegisteredMsg'));
        }
      },
      onFailure: ({ displayMessage }) =>
        showPopupAndGoBack(
          this.pageView,
          // An error without its own message means that the QR code is invalid.
          displayMessage || strings('sanitizerScanQRBindGuidePage.QRCodeErrorPopContent'),
        ),
    });
  }

  private async connectAndBind(data: BindData): Promise<void> {
    const { deviceProfile } = this.params;
    if (!(await this.readiness.ensure())) {
      // Does nothing if `ensure` has already closed the screen.
      this.pageView.goBack();
      return;
    }
    if (this.isUnmounted || !this.readiness.checkBleIdentifiersOrGoBack(deviceProfile)) {
      return;
    }
    const controller = new AbortController();
    this.addCleanup(() => controller.abort());
    this.runAfter(CONNECT_TIMEOUT_MS, () => controller.abort());
    const { deviceMac } = data;
    const { failure } = await sanitizers().connectOverBle(
      deviceMac,
      deviceProfile,
      controller.signal,
    );
    if (this.isUnmounted) {
      return;
    }
    if (failure) {
      this.fail();
      this.showUnreachable();
    } else {
      await this.bind(data);
    }
  }

  private async bind(data: BindData): Promise<void> {
    const controller = new AbortController();
    this.addCleanup(() => {
      controller.abort();
      if (!this.isConnectionHandedOver) {
        sanitizers().disConnected(data.deviceMac);
      }
    });
    const binding = sanitizers().bindOverBle(data, this.params.deviceProfile, controller.signal);
    await this.request(binding, { onSuccess: () => this.onBound(data), onFailure: this.onFailure });
  }

  private async onBound(data: BindData): Promise<void> {
    this.state = 'bound';
    const answerCode = ble.CMD_GET_SYSTEM_INFO_ACK;
    // Hides the loading indicator and timeout errors, because the binding has already succeeded.
    const options = { hasOwnIndicator: true, isOptional: true };
    const status = await this.sendCommand(() => sanitizers().getDeviceInfo(), answerCode, options);
    if (this.isUnmounted) {
      return;
    }
    if (status?.retCode === 0 && needsNetwork(status.systemInfo)) {
      this.offerNetwork(data);
    } else {
      sanitizers().disConnected(data.deviceMac);
    }
  }

  private async offerNetwork({ deviceMac: macAddr }: BindData) {
    const { pageView } = this;
    const isConfirmed = await confirm(pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('sanitizerBindResultPage.connectToNetworkTip'),
    });
    if (isConfirmed) {
      this.isConnectionHandedOver = true;
      const { DeviceModel: deviceModel = '' } = this.params.deviceProfile;
      const deviceInfo = { macAddr, deviceModel };
      pageView.replace('sanitizerSelectWifiListPage', { deviceInfo, isBinding: true });
    } else if (!this.isUnmounted) {
      this.finish();
    }
  }

  @actionBound private onFailure({ code, displayMessage }: BaseException) {
    if (code === BaseException.ERR_SANITIZER_NOT_REGISTERED) {
      this.fail(strings('sanitizerBindResultPage.deviceNotRegisteredMsg'));
    } else if (isConnectionError(code)) {
      this.fail();
      this.showUnreachable();
    } else {
      // If the error has its own message, `request` has already shown it.
      this.fail(
        displayMessage ? undefined : strings('sanitizerBindResultPage.deviceBindFailedMsg'),
      );
    }
  }

  @action private fail(reason?: string) {
    this.state = 'failed';
    if (reason) {
      this.pageView.showHUDMessage(reason);
    }
  }

  private showUnreachable() {
    // An unbound sanitizer can't be reached through an accessory, so the advice doesn't mention one.
    showPopupAndGoBack(this.pageView, { ...unreachablePopup(false), cancelable: true });
  }

  @actionBound async leave(): Promise<void> {
    const isConfirmed =
      this.state === 'bound' ||
      (await confirm(this.pageView, {
        content: strings('sanitizerBindResultPage.quitBindPopContent'),
        confirmBtnTxt: strings('sanitizerBindResultPage.quitBindPopConfirmButtonTitle'),
      }));
    if (!isConfirmed) {
      return;
    }
    // The binding may have succeeded while the popup was open.
    if (this.state === 'bound') {
      this.finish();
    } else {
      this.pageView.goBack();
    }
  }

  /** Returns to the home screen: the event closes the screens below this one. */
  @actionBound finish(): void {
    AppEventBus.emit(EventType.EVENT_TYPE_BIND_SUCCESS_PAGE_GO_BACK);
    this.pageView.goBack();
  }
}

/** True if the accessory could connect the sanitizer to the cloud, but has no connection itself. */
const needsNetwork = ({ accessory, networkState }: SystemInfo) =>
  (accessory === DI_ZUO || accessory === R_M3_Ultra) &&
  (networkState === NO_CONNECT || networkState === NO_SERVICE);

/** True if the connection is lost or the sanitizer doesn't answer. A negative code is a connection state. */
const isConnectionError = (code: BaseException['code']) =>
  Number(code) < 0 || code === BaseException.ERROR_BLE_ERROR;
