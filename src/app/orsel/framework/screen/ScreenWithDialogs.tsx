import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { strings } from '@orsel/i18n/strings';
import { ActionSheetPopup, type SheetAction } from '../dialogs/ActionSheetPopup';
import { AnnouncementDialog, type AnnouncementOptions } from '../dialogs/AnnouncementDialog';
import {
  isMandatory,
  isStoreUpgrade,
  postponeUpgradeReminder,
  startUpgrade,
} from '../dialogs/appUpgrade';
import { BigPicture } from '../dialogs/BigPicture';
import { PermissionBanner } from '../dialogs/PermissionBanner';
import { PrivacyDialog } from '../dialogs/PrivacyDialog';
import { UpgradeDialog } from '../dialogs/UpgradeDialog';
import { runAsAction } from './runAsAction';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithPopups } from './ScreenWithPopups';

interface PrivacyDialogOptions {
  /** Called when the user doesn't agree. */
  canBtnOnPress: () => void;
  confirmBtnOnPress: () => void;
}

interface ActionSheetOptions {
  headerTitle?: string;
  actions: readonly SheetAction[];
  actionPress: (index: number) => void;
  cancelText?: string;
}

const PERMISSION_BANNER_MS = 2000;

/** Dialogs with their own layout. */
export abstract class ScreenWithDialogs<
  Props extends ScreenCoreProps,
> extends ScreenWithPopups<Props> {
  /** Height of the last announcement. The next one opens with this height, to prevent a layout shift. */
  private announcementHeight = 320;

  showPrivacyPolicyDialog({ canBtnOnPress, confirmBtnOnPress }: PrivacyDialogOptions): void {
    const closeThen = (handler: () => void) => () => {
      this.hidenPrivacyPopup();
      runAsAction(handler);
    };
    this.overlays.privacyView.show(
      <PrivacyDialog
        disagree={closeThen(canBtnOnPress)}
        agree={closeThen(confirmBtnOnPress)}
        remind={() => this.showHUDMessage(strings('splashPage.notAgreeTipText'))}
      />,
    );
  }

  /** Hides the dialog of `showPrivacyPolicyDialog`. */
  hidenPrivacyPopup(): void {
    this.overlays.privacyView.hide();
  }

  /** Explains why the phone is about to ask for a permission. */
  showReqAuthPopup(reason: { title: string; content: string }): void {
    this.overlays.reqAuthView.show(
      <PermissionBanner {...reason} />,
      this.hidenReqAuthView,
      PERMISSION_BANNER_MS,
    );
  }

  /** Hides the explanation of `showReqAuthPopup`. */
  hidenReqAuthView = (): void => this.overlays.reqAuthView.hide();

  showUpgradePopup(upgrade: AppUpgrade): void {
    const isMandatoryUpgrade = isMandatory(upgrade);
    const close = () => {
      this.hidenUpgrade();
      postponeUpgradeReminder(upgrade);
    };
    const accept = () => {
      if (!this.basePageStore.isNetwork) {
        this.showHUDMessage(strings('errorMessage.networkCannotUsed'));
        return;
      }
      // Otherwise the next automatic check could offer the upgrade again before it is installed.
      postponeUpgradeReminder(upgrade);
      // A mandatory upgrade from the app store keeps the dialog open, because the user may return without
      // having upgraded.
      if (!isStoreUpgrade() || !isMandatoryUpgrade) {
        this.hidenUpgrade();
      }
      startUpgrade(upgrade);
    };
    this.overlays.upgradeView.show(
      <UpgradeDialog
        upgrade={upgrade}
        onClose={isMandatoryUpgrade ? undefined : close}
        onUpgrade={accept}
      />,
    );
  }

  /** Hides the dialog of `showUpgradePopup`. */
  hidenUpgrade(): void {
    this.overlays.upgradeView.hide();
  }

  /** Shows an announcement from the cloud. */
  showAnnouncementPopup(options: AnnouncementOptions): void {
    this.overlays.AnnouncementView.show(
      <AnnouncementDialog
        {...options}
        close={(handler) => {
          this.hiddenAnnouncementPopup();
          runAsAction(handler);
        }}
        height={this.announcementHeight}
        onHeight={(height) => {
          this.announcementHeight = height;
        }}
      />,
    );
  }

  /** Hides the announcement. */
  hiddenAnnouncementPopup(): void {
    this.overlays.AnnouncementView.hide();
  }

  showActionSheetPopup({ actionPress, ...options }: ActionSheetOptions): void {
    const { cancelText = strings('common.cancelTxt') } = options;
    this.overlays.actionSheetView.show(
      <ActionSheetPopup
        {...options}
        cancelText={cancelText}
        onAction={(index) => {
          this.hiddenActionSheetPopup();
          runAsAction(() => actionPress(index));
        }}
        onClose={this.hiddenActionSheetPopup}
      />,
      this.hiddenActionSheetPopup,
    );
  }

  /** Hides the action sheet. */
  hiddenActionSheetPopup = (): void => this.overlays.actionSheetView.hide();

  /** Shows a photo in full screen, rotated by 90 degrees unless `transformed` is false. */
  showBigPicView(imageUrl: string, transformed = true): void {
    this.overlays.picMaskView.show(
      <BigPicture imageUrl={imageUrl} isRotated={transformed} onClose={this.hidenBigPicView} />,
      this.hidenBigPicView,
    );
  }

  /** Hides the photo of `showBigPicView`. */
  hidenBigPicView = (): void => this.overlays.picMaskView.hide();
}
