import { cards } from '@orsel/devices/CardController';
import type { Catalogue, DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Log_W } from '@orsel/foundation/log/Log';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { showMissingProfile } from '@orsel/framework/dialogs/showMissingProfile';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import type { PageMessage } from '@platform/webView.types';
import { BleBridge } from '../bluetooth/BleBridge';
import { fieldsOf, type H5Message, parsePostedMessage } from '../bridge/H5Message';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';
import { NewLockWaiter } from './NewLockWaiter';

const { H5_MESSAGE_CMD: cmd } = webPages;

/** Store for the web pages that add a device. */
export class AddDeviceWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_OPEN_SCAN_QRCODE]: (message) => this.pageView.toScanQRCode(message.cmd),
    [cmd.H5_TO_MINI_APP_GET_COMMON_DEVICE_PROFILE]: (message) => this.sendCatalogue(message),
    [cmd.H5_TO_MINI_APP_ADD_DEVICE]: (message) => this.openGuide(message),
    [cmd.H5_TO_MINI_APP_BIND_LOCK_SUCCESS]: (message) => this.onLockBound(message),
  };

  private readonly bluetooth = BleBridge.getInstance();
  private catalogueRequest: Operation<Catalogue | null> = Promise.resolve({ data: null });
  private readonly newLockWaiter = new NewLockWaiter(this);

  override componentDidMount(): void {
    super.componentDidMount();
    this.addCleanup(() => this.bluetooth.cleanup());
    this.addListener(EventType.EVENT_TYPE_BIND_SUCCESS_PAGE_GO_BACK, this.leave);
    this.catalogueRequest = cards().getDevicesProfile();
    this.showLoadingWhile(
      this.request(this.catalogueRequest, {
        onSuccess: (catalogue) => {
          if (!catalogue?.length) {
            this.showNoCatalogue();
          }
        },
      }),
      // The web page has its own loading indicator, so the app's appears only after a second.
      { delay: 1000, onDismiss: this.leave },
    );
  }

  private showNoCatalogue() {
    if (this.isNetwork) {
      showMissingProfile(this.pageView);
    } else {
      showPopupAndGoBack(this.pageView, {
        headerTitle: strings('common.tipTxt'),
        content: strings('errorMessage.networkError'),
      });
    }
  }

  override onMessage(posted: PageMessage): void {
    const request = parsePostedMessage(posted);
    if (request.type !== 'BLE_ACTION') {
      super.onMessage(posted);
    } else if (this.webviewRef) {
      this.bluetooth.setWebViewRef(this.webviewRef);
      this.bluetooth.handleMessage(request);
    } else {
      Log_W('A page closed during its Bluetooth request');
    }
  }

  private async sendCatalogue(message: H5Message) {
    const { data } = await this.catalogueRequest;
    // Without the `requestId`, the page couldn't match the answer to its request.
    if (data && message.requestId !== undefined) {
      this.answerPage(message, data);
    }
  }

  private openGuide(message: H5Message) {
    if (isProfile(message.data)) {
      this.pageView.toAddDeviceGuidePage(message.data);
    }
    this.answerPage(message, 'ok');
  }

  private onLockBound(message: H5Message) {
    this.answerPage(message, 'ok');
    this.newLockWaiter.waitFor(message.data);
  }

  private readonly leave = () => this.pageView.goBack();
}

function isProfile(data: unknown): data is DeviceProfile {
  const { Category, AddMethod, MinAppVersion } = fieldsOf(data);
  return [Category, AddMethod, MinAppVersion ?? ''].every((field) => typeof field === 'string');
}
