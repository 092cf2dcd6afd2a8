import type { LockUserRow } from '@orsel/cloud/api/answers/locks';
import { webPages } from '@orsel/foundation/constants/webPages';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { openBindingRoad } from '@orsel/home/catalogue/openBindingRoad';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/home/devices/profiles/DeviceProfile';

const { H5_MESSAGE_CMD: cmd, WEB_VIEW_TYPE: kind } = webPages;

export type WebPageProps = ScreenProps<
  'generalWebviewPage' | 'remoteVideoWebViewPage' | 'wxPayWebViewPage'
>;

interface StoreOfPage extends BasePageStore {
  /** The page's device, if it is about one. */
  readonly lockInfo: CardDeviceInfoModel | undefined;
}

/** The ways from a web page into the app's own screens. */
export abstract class ScreenWithPageRoads extends BaseComponent<StoreOfPage, WebPageProps> {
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
    const { refreshPage: reloadData } = this;
    const lockSn = lockInfo?.lockSn;
    this.navigate('editLockUserInfo', { userInfo, lockSn, lockInfo, reloadData });
  }

  toCustomThemePage(userInfo: LockUserRow): void {
    this.navigate('customThemeInfoPage', { lockInfo: this.store.lockInfo, userInfo });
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
