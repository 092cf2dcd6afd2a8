import { appWide } from '@orsel/appwide/AppWideController';
import { requestScanPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { offerSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable } from 'mobx';

/** An iPhone's camera looks for a code no longer than this. */
const PATIENCE = 60_000;

/**
 * Reads one QR code, for a screen that is there for nothing else. On Android a page of the phone does it;
 * on iPhones the screen itself shows what the camera sees, by `ScanFrame`.
 */
export class QrScan {
  @observable accessor isWatching = false;
  private end: (text?: string) => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  /**
   * The text of the code; empty when the user has left the phone's scanner. Nothing when none can be
   * read: the user learns why, and the screen closes with that.
   */
  async read(): Promise<string | undefined> {
    const isAllowed = await requestScanPermission({ callShowAuthPopup: this.explain });
    if (this.store.hasEnded) {
      return undefined;
    }
    if (!isAllowed) {
      this.offerSettings();
      return undefined;
    }
    return isiOS() ? this.watch() : this.openScanner();
  }

  @actionBound onRead(text: string): void {
    this.isWatching = false;
    this.end(text);
  }

  @action private watch(): Promise<string | undefined> {
    this.isWatching = true;
    return new Promise((resolve) => {
      const callOff = this.store.after(PATIENCE, () => {
        this.isWatching = false;
        this.giveUp(strings('scanCodePage.scanTimeoutTip'));
        resolve(undefined);
      });
      this.end = (text) => {
        callOff();
        resolve(text);
      };
    });
  }

  private async openScanner(): Promise<string | undefined> {
    const { data, failure } = await appWide().startScanQrView('请对准二维码');
    if (failure && !this.store.hasEnded) {
      this.giveUp(strings('errorMessage.optError'));
    }
    return data;
  }

  private readonly explain = () =>
    this.store.pageView.showReqAuthPopup({
      title: strings('permissionMessage.camera'),
      content: strings('permissionMessage.cameraContent'),
    });

  private offerSettings() {
    return offerSettings(
      this.store.pageView,
      strings('permissionMessage.noCameraPermissionPopContent'),
    );
  }

  private giveUp(content: string) {
    tellAndLeave(this.store.pageView, { content, confirmBtnTxt: strings('common.backTxt') });
  }
}
