import { appWide } from '@orsel/appwide/AppWideController';
import { requestScanPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable } from 'mobx';

const SCAN_TIMEOUT_MS = 60_000;

/** Scans one QR code. Android opens a native scanner, iOS shows the camera in `ScanFrame`. */
export class QrScan {
  @observable accessor isCameraOn = false;
  private finish: (text?: string) => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  /**
   * Returns the text of the code, or an empty string if the user has closed the native scanner. After an
   * error, shows a message and returns undefined.
   */
  async read(): Promise<string | undefined> {
    const isAllowed = await requestScanPermission({
      callShowAuthPopup: this.showPermissionRationale,
    });
    if (this.store.isUnmounted) {
      return undefined;
    }
    if (!isAllowed) {
      this.showPermissionDenied();
      return undefined;
    }
    return isiOS() ? this.scanWithCamera() : this.openNativeScanner();
  }

  @actionBound onRead(text: string): void {
    this.isCameraOn = false;
    this.finish(text);
  }

  @action private scanWithCamera(): Promise<string | undefined> {
    this.isCameraOn = true;
    return new Promise((resolve) => {
      const cancelTimeout = this.store.runAfter(SCAN_TIMEOUT_MS, () => {
        this.isCameraOn = false;
        this.showErrorAndLeave(strings('scanCodePage.scanTimeoutTip'));
        resolve(undefined);
      });
      this.finish = (text) => {
        cancelTimeout();
        resolve(text);
      };
    });
  }

  private async openNativeScanner(): Promise<string | undefined> {
    // The scanner shows this hint in Chinese, whatever the app's language.
    const { data, failure } = await appWide().startScanQrView('请对准二维码');
    if (failure && !this.store.isUnmounted) {
      this.showErrorAndLeave(strings('errorMessage.optError'));
    }
    return data;
  }

  private readonly showPermissionRationale = () =>
    this.store.pageView.showReqAuthPopup({
      title: strings('permissionMessage.camera'),
      content: strings('permissionMessage.cameraContent'),
    });

  private showPermissionDenied() {
    return promptToOpenSettings(
      this.store.pageView,
      strings('permissionMessage.noCameraPermissionPopContent'),
    );
  }

  private showErrorAndLeave(content: string) {
    showPopupAndGoBack(this.store.pageView, { content, confirmBtnTxt: strings('common.backTxt') });
  }
}
