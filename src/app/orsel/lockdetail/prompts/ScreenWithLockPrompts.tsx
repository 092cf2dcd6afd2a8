import { webPages } from '@orsel/foundation/constants/webPages';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import type { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { WarnPopup, type WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import type { ScreenProps } from '@orsel/framework/routes';
import { runAsAction } from '@orsel/framework/screen/runAsAction';
import { strings } from '@orsel/i18n/strings';
import type { LockDetailPageStore } from '../LockDetailPageStore';
import type { PowerSupply } from '../status/powerSupply';
import { BatteryInfo } from './BatteryInfo';
import { DontRemindCheckbox } from './DontRemindCheckbox';
import { FirmwareNotice } from './FirmwareNotice';

/** Base class of `LockDetailPage`, with the popups of that screen. Several popups can be open at once. */
export abstract class ScreenWithLockPrompts extends BaseComponent<
  LockDetailPageStore,
  ScreenProps<'lockDetailPage'>
> {
  private readonly batteryInfoView = new OverlaySlot(this.store);
  private readonly deviceUpgradeView = new OverlaySlot(this.store);
  private readonly userSetPsdView = new OverlaySlot(this.store);
  private readonly powerSaveView = new OverlaySlot(this.store);

  showBatteryInfoView(supply: PowerSupply): void {
    const close = () => this.batteryInfoView.hide();
    const { lastUpdate } = this.store;
    this.batteryInfoView.show(
      <BatteryInfo supply={supply} time={lastUpdate} close={close} />,
      close,
    );
  }

  readonly showUpdateAlert = (): void => {
    const { deviceUpgradeInfo: version } = this.store;
    const close = () => this.deviceUpgradeView.hide();
    if (version) {
      this.deviceUpgradeView.show(<FirmwareNotice version={version} close={close} />, close);
    }
  };

  /** Recommends that the user sets an unlock password. */
  renderUserSetPwdPop(): void {
    const { lockInfo } = this.store;
    const type = webPages.WEB_VIEW_TYPE.ADD_PASSWORD_TO_USER;
    this.showReminder(
      this.userSetPsdView,
      (settings) => settings.setNoShowUserNeedSetPwdPopDevice(lockInfo.deviceId),
      {
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.noUserPasswordSetTip'),
        canBtnTxt: strings('common.cancelTxt'),
        confirmBtnTxt: strings('common.goSet'),
        confirmBtnOnPress: () => this.navigate('generalWebviewPage', { lockInfo, type }),
      },
    );
  }

  /** Explains the power-saving mode. */
  renderPowerSavePop(): void {
    const { deviceId } = this.store.lockInfo;
    this.showReminder(
      this.powerSaveView,
      (settings) => settings.setNoShowPowerSavePopDevice(deviceId),
      {
        headerTitle: strings('lockDetailPage.devicePowerSaveTitle'),
        content: strings('lockDetailPage.devicePowerSaveContent'),
        confirmBtnTxt: strings('common.IKnowTxt'),
      },
    );
  }

  /** Shows a popup with a "don't remind me" checkbox. The choice is saved when the user presses a button. */
  private showReminder(
    slot: OverlaySlot,
    disableReminder: (settings: UserSettingDao) => void,
    options: WarnPopupOptions,
  ) {
    let isReminderDisabled = false;
    const onChange = (value: boolean) => {
      isReminderDisabled = value;
    };
    const close = (handler?: () => void) => {
      slot.hide();
      if (isReminderDisabled) {
        disableReminder(currentUserSettings());
      }
      runAsAction(handler);
    };
    slot.show(
      <WarnPopup
        {...options}
        contentView={() => <DontRemindCheckbox onChange={onChange} />}
        close={close}
      />,
      () => slot.hide(),
    );
  }
}
