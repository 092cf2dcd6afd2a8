import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { webPages } from '@orsel/foundation/constants/webPages';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { openBindingFlow } from '@orsel/framework/devices/openBindingFlow';
import type { ScreenProps } from '@orsel/framework/routes';
import type { PageMessage, WebViewHandle } from '@platform/webView.types';
import type { MessageToPage } from './bridge/PageCommand';
import type { WebPageParams } from './WebPageParams';

const { WEB_VIEW_TYPE: pageType } = webPages;

export type WebPageProps = ScreenProps<
  'generalWebviewPage' | 'remoteVideoWebViewPage' | 'wxPayWebViewPage' | 'tempPasswordWebviewPage'
>;

/** The part of `WebPageStore` that the screen uses. Importing the class itself would be circular. */
interface StoreOfPage extends BasePageStore {
  readonly page: WebPageParams;
  readonly lockInfo: CardDeviceInfoModel | undefined;
  readonly url: string;
  webviewRef: Pick<WebViewHandle, 'url' | 'postMessage'> | null;
  onMessage(posted: PageMessage): void;
  postMessageToH5(message: MessageToPage): void;
}

/** Opens the app's own screens from a web page. */
export abstract class ScreenWithPageNavigation extends BaseComponent<StoreOfPage, WebPageProps> {
  toScanQRCode(command: number): void {
    const onScanResult = (text?: string) =>
      this.store.postMessageToH5(
        CommonUtils.isEmpty(text)
          ? { cmd: command, retCode: -1, data: 'result is empty' }
          : { cmd: command, retCode: 0, data: text },
      );
    // With type 2, the scanner returns the text of the QR code and does nothing else.
    this.navigate('generalScanQRPage', { scanCodeType: 2, onScanResult });
  }

  toAddDeviceGuidePage(profile: DeviceProfile): void {
    openBindingFlow(this.store, profile);
  }

  /** Going back from the lock's screen leads to the home screen, not to this page. */
  toLockDetailPage(lockInfo: CardDeviceInfoModel): void {
    this.props.navigation.reset(['mainPage'], ['lockDetailPage', { lockInfo }]);
  }

  toEditLockUserInfoPage(userInfo: LockUserRow): void {
    const { lockInfo } = this.store;
    if (lockInfo) {
      this.navigate('editLockUserInfo', { userInfo, lockInfo });
    }
  }

  toCustomThemePage(userInfo: LockUserRow): void {
    const { lockInfo } = this.store;
    if (lockInfo) {
      this.navigate('customThemeInfoPage', { lockInfo, userInfo });
    }
  }

  toVoiceMessagePage(userInfo: LockUserRow): void {
    // The list of users has the same route, so `navigate` wouldn't open another screen.
    this.push('generalWebviewPage', {
      lockInfo: this.store.lockInfo,
      userInfo,
      type: pageType.USER_VOICE_MSG,
    });
  }

  toWxPayWebViewPage(url: string): void {
    this.navigate('wxPayWebViewPage', { url, type: pageType.REDIRECT_TO_PAY });
  }

  toRevokeAccountPage(): void {
    this.navigate('revokeAccount');
  }
}
