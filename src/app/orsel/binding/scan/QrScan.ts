import { appWide } from '@orsel/appwide/AppWideController';
import { requestScanPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable } from 'mobx';

/** An iPhone's camera looks for a code no longer than this. */
const SCAN_TIMEOUT_MS = 60_000;

/**
 * Reads one QR code, for a screen that is there for nothing else. On Android a page of the phone does it;
 * on iPhones the screen itself shows what the camera sees, by `ScanFrame`.
 */
export class QrScan {
  @observable accessor isCameraOn = false;
  private finish: (text?: string) => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  /**
   * The text of the code; empty when the user has left the phone's scanner. Nothing when none can be
   * read: the user learns why, and the screen closes with that.
   */
  async read(): Promise<string | undefined> {
    const isAllowed = await requestScanPermission({
      callShowAuthPopup: this.showPermissionRationale,
    });
    if (this.store.isUnmounted) {
      return undefined;
    }
    if (!isAllowed) {
      this.promptToOpenSettings();
      return undefined;
    }
    return isiOS() ? this.scanWithCamera() : this.openSystemScanner();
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

  private async openSystemScanner(): Promise<string | undefined> {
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

  private promptToOpenSettings() {
    return promptToOpenSettings(
      this.store.pageView,
      strings('permissionMessage.noCameraPermissionPopContent'),
    );
  }

  private showErrorAndLeave(content: string) {
    showPopupAndGoBack(this.store.pageView, { content, confirmBtnTxt: strings('common.backTxt') });
  }
}
