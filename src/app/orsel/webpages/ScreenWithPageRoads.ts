import type { LockUserRow } from '@orsel/cloud/api/answers/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { webPages } from '@orsel/foundation/constants/webPages';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { LockComponent } from '@orsel/framework/lock/LockComponent';
import type { LockPageStore } from '@orsel/framework/lock/LockPageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { openBindingRoad } from '@orsel/home/catalogue/openBindingRoad';
import type { PageMessage, WebViewHandle } from '@platform/webView.types';
import type { H5Reply } from './bridge/PageCommand';

const { H5_MESSAGE_CMD: cmd, WEB_VIEW_TYPE: kind } = webPages;

export type WebPageProps = ScreenProps<
  'generalWebviewPage' | 'remoteVideoWebViewPage' | 'wxPayWebViewPage' | 'tempPasswordWebviewPage'
>;

/** What the screen asks of its store; `WebPageStore` answers it. */
interface StoreOfPage extends LockPageStore {
  readonly lockInfo: CardDeviceInfoModel | undefined;
  readonly address: string;
  webviewRef: Pick<WebViewHandle, 'address' | 'postMessage'> | null;
  onMessage(posted: PageMessage): void;
  postMessageToH5(reply: H5Reply): void;
}

/** The ways from a web page into the app's own screens. */
export abstract class ScreenWithPageRoads extends LockComponent<StoreOfPage, WebPageProps> {
  /** `command`: the one by which the page asks; the scanned text answers it. */
  toScanQRCode(command: number): void {
    const onScanResult = (text?: string) =>
      this.store.postMessageToH5(
        CommonUtils.isEmpty(text)
          ? { cmd: command, retCode: -1, data: 'result is empty' }
          : { cmd: command, retCode: 0, data: text },
      );
    this.navigate('generalScanQRPage', { scanCodeType: 2, onScanResult });
  }

  toAddDeviceGuidePage(profile: DeviceProfile): void {
    openBindingRoad(this.store, profile);
  }

  /** From there the way back leads home, not to this page. */
  toLockDetailPage(lockInfo: CardDeviceInfoModel): void {
    this.props.navigation.reset(['mainPage'], ['lockDetailPage', { lockInfo }]);
  }

  toEditLockUserInfoPage(userInfo: LockUserRow): void {
    const { lockInfo } = this.store;
    if (lockInfo) {
      this.navigate('editLockUserInfo', { userInfo, lockInfo, reloadData: this.refreshPage });
    }
  }

  toCustomThemePage(userInfo: LockUserRow): void {
    const { lockInfo } = this.store;
    if (lockInfo) {
      this.navigate('customThemeInfoPage', { lockInfo, userInfo });
    }
  }

  toVoiceMessagePage(userInfo: LockUserRow): void {
    this.push('generalWebviewPage', {
      lockInfo: this.store.lockInfo,
      userInfo,
      type: kind.USER_VOICE_MSG,
      reloadData: this.refreshPage,
    });
  }

  toWxPayWebViewPage(url: string): void {
    this.navigate('wxPayWebViewPage', { url, type: kind.REDIRECT_TO_PAY });
  }

  toRevokeAccountPage(): void {
    this.navigate('revokeAccount');
  }

  /** What the page shows may have changed on a screen that it has opened. */
  private readonly refreshPage = () =>
    this.store.postMessageToH5({
      cmd: cmd.H5_TO_MINI_APP_REFRESH_USER_INFO,
      retCode: 0,
      data: null,
    });
}
