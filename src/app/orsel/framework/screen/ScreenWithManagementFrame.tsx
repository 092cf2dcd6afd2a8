import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { ReactNode } from 'react';
import { WarnPopup } from '../dialogs/WarnPopup';
import { ManagedDevice } from '../manage/ManagedDevice';
import { ManageTitleBar } from '../manage/ManageTitleBar';
import { runAsAction } from './runAsAction';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithKeypads } from './ScreenWithKeypads';

const UPGRADE = 1;
/** Milliseconds between the command to the lock and the way home. */
const FAREWELL = 200;

/** What all screens of the management mode share: title bar, countdowns, and the way out. */
export abstract class ScreenWithManagementFrame<
  Props extends ScreenCoreProps,
> extends ScreenWithKeypads<Props> {
  private leaving: ReturnType<typeof setTimeout> | undefined;

  /** The title bar. */
  renderF8(): ReactNode {
    return (
      <ManageTitleBar
        onExit={() =>
          this.askBeforeExit(
            strings('common.exitLockManageModePopContent'),
            strings('common.exitManageModeExitButtonTitle'),
          )
        }
      />
    );
  }

  /** For screens on the way into the management mode. */
  showExitManageConfirmPop(): void {
    this.askBeforeExit(
      strings('common.lockEnterManageModePopContent'),
      strings('common.confirmTxt'),
    );
  }

  private askBeforeExit(content: string, confirmBtnTxt: string) {
    this.showWarnPopup({
      content,
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt,
      confirmBtnOnPress: () => this.exitManage(),
    });
  }

  /** `count` is in seconds, here and below. Each call redraws the pop-up. */
  showManageTimeOutPop(count: number): void {
    this.overlays.manageTimeoutPopView.show(
      <WarnPopup
        warnIcon={<Icon name="clockAlertOutline" size={50} color={COLOR.COLOR_E9BD06} />}
        content={strings('common.exitManageModeContent', { count })}
        canBtnTxt={strings('common.exitManageModeExitButtonTitle')}
        canBtnOnPress={() => this.exitManage()}
        confirmBtnTxt={strings('common.exitManageModeContinueButtonTitle')}
        confirmBtnColor={COLOR.COLOR_2550F7}
        confirmBtnOnPress={() => this.continueManage()}
        close={runAsAction}
      />,
    );
  }

  hidenManageTimeoutPopup(): void {
    this.overlays.manageTimeoutPopView.hide();
  }

  showManageUpdateResultPop(updateType: number, count: number): void {
    const word =
      updateType === UPGRADE
        ? strings('common.lockUpdatePopUpgradeTitle')
        : strings('common.lockUpdatePopUpdateTitle');
    this.overlays.manageUpdateResultPopView.show(
      <WarnPopup
        content={strings('common.lockUpdatePopContentTitle', {
          updateType1: word,
          updateType2: word,
          count,
        })}
        confirmBtnTxt={strings('common.lockUpdatePopConfirmButtonTitle')}
        confirmBtnOnPress={() => this.exitManage()}
        close={runAsAction}
      />,
    );
  }

  hidenManageUpdateResultPopup(): void {
    this.overlays.manageUpdateResultPopView.hide();
  }

  /** Ends the management and leads to the main page, whether or not the lock still hears it. */
  exitManage(): void {
    const store = this.basePageStore;
    this.hidenHUDLoading();
    this.hidenPwdView();
    this.hidenWarnPopup();
    store.cancelManageTimeoutPopInterval();
    this.hidenManageTimeoutPopup();
    store.cancelManageUpdateResultInterval();
    this.hidenManageUpdateResultPopup();
    if (store.manageTimeoutType !== ManagedDevice.LOCK) {
      this.resetMainPage();
      return;
    }
    BleMessageController.getInstance().sendExitManage(null);
    Config.getInstance().setServerLockUser(null);
    clearTimeout(this.leaving);
    this.leaving = setTimeout(() => this.resetMainPage(), FAREWELL);
  }

  /** The user is still there. */
  continueManage(): void {
    this.basePageStore.cancelManageTimeoutPopInterval();
    this.hidenManageTimeoutPopup();
    if (this.basePageStore.manageTimeoutType === ManagedDevice.LOCK) {
      BleMessageController.getInstance().sendHeartBeatData(null);
    } else {
      // Any command will do. Its result comes to the store, where the time without one begins anew.
      SanitizerLocalController.getInstance().getDeviceInfo(this.basePageStore);
    }
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    // Something else has led away from here, perhaps to the login.
    clearTimeout(this.leaving);
  }
}
