import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { strings } from '@orsel/i18n/strings';
import { ActionSheetPopup, type SheetAction } from '../dialogs/ActionSheetPopup';
import { AnnouncementDialog, type AnnouncementOptions } from '../dialogs/AnnouncementDialog';
import { isForced, isStoreUpgrade, resetReminderCount, startUpgrade } from '../dialogs/appUpgrade';
import { BigPicture } from '../dialogs/BigPicture';
import { PermissionBanner } from '../dialogs/PermissionBanner';
import { PrivacyDialog } from '../dialogs/PrivacyDialog';
import { UpgradeDialog } from '../dialogs/UpgradeDialog';
import { runAsAction } from './runAsAction';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithPopups } from './ScreenWithPopups';

interface PrivacyDialogOptions {
  canBtnOnPress: () => void;
  confirmBtnOnPress: () => void;
}

interface ActionSheetOptions {
  headerTitle?: string;
  actions: readonly SheetAction[];
  /** Called with the place of the chosen action. */
  actionPress: (index: number) => void;
  cancelText?: string;
}

const PERMISSION_BANNER_MS = 2000;

/** The pop-ups that have a form of their own. */
export abstract class ScreenWithDialogs<
  Props extends ScreenCoreProps,
> extends ScreenWithPopups<Props> {
  private announcementHeight = 320;

  /** Stays until it is answered. */
  showPrivacyPolicyDialog({ canBtnOnPress, confirmBtnOnPress }: PrivacyDialogOptions): void {
    const answer = (handler: () => void) => () => {
      this.hidenPrivacyPopup();
      runAsAction(handler);
    };
    this.overlays.privacyView.show(
      <PrivacyDialog
        disagree={answer(canBtnOnPress)}
        agree={answer(confirmBtnOnPress)}
        remind={() => this.showHUDMessage(strings('splashPage.notAgreeTipText'))}
      />,
    );
  }

  hidenPrivacyPopup(): void {
    this.overlays.privacyView.hide();
  }

  /** Says why the phone is about to ask for a permission, and goes by itself. */
  showReqAuthPopup(reason: { title: string; content: string }): void {
    this.overlays.reqAuthView.show(
      <PermissionBanner {...reason} />,
      this.hidenReqAuthView,
      PERMISSION_BANNER_MS,
    );
  }

  hidenReqAuthView = (): void => this.overlays.reqAuthView.hide();

  /** Offers a newer version of the app. Where it must be taken, there is no way round the dialog. */
  showUpgradePopup(upgrade: AppUpgrade): void {
    const mustStay = isForced(upgrade);
    const close = () => {
      this.hidenUpgrade();
      resetReminderCount(upgrade);
    };
    const accept = () => {
      if (!this.basePageStore.isNetwork) {
        this.showHUDMessage(strings('errorMessage.networkCannotUsed'));
        return;
      }
      resetReminderCount(upgrade);
      // From the store the user comes back to an app that is still too old.
      if (!isStoreUpgrade() || !mustStay) {
        this.hidenUpgrade();
      }
      startUpgrade(upgrade);
    };
    this.overlays.upgradeView.show(
      <UpgradeDialog upgrade={upgrade} onClose={mustStay ? undefined : close} onUpgrade={accept} />,
    );
  }

  hidenUpgrade(): void {
    this.overlays.upgradeView.hide();
  }

  /** A text of the cloud that is to be read: only its buttons close it. */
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

  hiddenActionSheetPopup = (): void => this.overlays.actionSheetView.hide();

  /** A photo over the whole screen, by a quarter turn unless `transformed` is false. */
  showBigPicView(imageUrl: string, transformed = true): void {
    this.overlays.picMaskView.show(
      <BigPicture imageUrl={imageUrl} isRotated={transformed} onClose={this.hidenBigPicView} />,
      this.hidenBigPicView,
    );
  }

  hidenBigPicView = (): void => this.overlays.picMaskView.hide();
}
