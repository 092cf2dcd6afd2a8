import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ManagedSanitizerStore } from '@orsel/framework/manage/ManagedSanitizerStore';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { FirmwareUpdate, FirmwareUpdates } from '../../logic/firmware/findUpdates';
import { INTERRUPTED } from '../../logic/firmware/upgradePackage';
import type { SanitizerVersions } from '../../logic/records/SanitizerVersions';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SanitizerReturnCode } from '../../logic/SanitizerReturnCode';
import { BleReadiness } from '../BleReadiness';
import { BleUpgrade } from './BleUpgrade';
import { createBleOffer, createCloudOffer, getAccessoryName } from './firmwareOffer';
import { OfferDialog } from './OfferDialog';
import { TransferPopup } from './TransferPopup';

const { NONE, BLE_MODE } = ble.MANAGEMENT_MODE;
const { SUCCESS, NEEDS_INTERMEDIATE_PACKAGE, POWERED_OFF } = SanitizerReturnCode;

/**
 * Checks for new firmware and offers to install it. A sanitizer that is connected to the cloud downloads the
 * firmware itself. Otherwise the phone downloads the firmware and sends it over Bluetooth.
 */
export class FirmwareUpgrade {
  /** True if the sanitizer is charging or its battery is sufficient. Set by the store after each status. */
  hasEnoughPower = true;
  private readonly readiness: BleReadiness;
  private readonly offerView: OverlaySlot;
  private readonly transferView: OverlaySlot;

  constructor(
    private readonly store: ManagedSanitizerStore,
    private readonly card: CardDeviceInfoModel,
    private readonly profile: DeviceProfile,
  ) {
    this.readiness = new BleReadiness(store);
    this.offerView = new OverlaySlot(store);
    this.transferView = new OverlaySlot(store);
  }

  /** True while `TransferPopup` is open, which reports a lost connection itself. */
  get isTransferring(): boolean {
    return this.transferView.isOpen;
  }

  readonly closeOffer = (): void => this.offerView.hide();

  @actionBound async checkForUpdate(): Promise<void> {
    const { store, card } = this;
    if (card.updateInfo && sanitizers().getManagementMode() !== NONE) {
      await store.showLoadingWhile(this.fetchAndOffer(card.updateInfo), { delay: 0 });
    } else {
      store.pageView.showHUDMessage(strings('common.bleDisconnectErrorMsg'));
    }
  }

  private async fetchAndOffer(versions: SanitizerVersions): Promise<void> {
    const { store, card } = this;
    const updates = await store.request(sanitizers().checkSanitizeNewVersionV3(card, versions));
    if (!updates || store.hasUserLeft) {
      return;
    }
    const { sanitizerUpdateData: sanitizerUpdate, accessoryUpdateData: accessoryUpdate } = updates;
    // The connection may have changed during the request.
    const mode = sanitizers().getManagementMode();
    if (!sanitizerUpdate && !accessoryUpdate) {
      store.pageView.showHUDMessage(strings('sanitizerInfoPage.firmwareNoNewVersionItemSubtitle'));
    } else if (mode === BLE_MODE && sanitizerUpdate) {
      await this.offerBleUpgrade(sanitizerUpdate);
    } else if (mode === BLE_MODE) {
      const accessoryName = getAccessoryName(card);
      store.pageView.showTip(
        strings('sanitizerInfoPage.bleOnlyAccessoryUpdatePopContent', { accessoryName }),
      );
    } else if (mode !== NONE) {
      this.offerCloudUpgrade(updates);
    }
  }

  // Updates through the cloud

  private offerCloudUpgrade(updates: FirmwareUpdates) {
    const offer = createCloudOffer(this.card, updates);
    const startUpdate = async () => {
      // The sanitizer is on its accessory now, because the cloud couldn't reach it otherwise.
      if (offer.canUpdateOnAccessory) {
        await this.startCloudUpgrade(updates);
      } else {
        this.closeOffer();
        const content = strings('sanitizerInfoPage.mqttSanitizerCanNotUpgradePopContent');
        this.store.pageView.showTip(content);
      }
    };
    this.offerView.show(
      <OfferDialog offer={offer} onPress={startUpdate} onClose={this.closeOffer} />,
      this.closeOffer,
    );
  }

  private async startCloudUpgrade(updates: FirmwareUpdates): Promise<void> {
    const answer = await this.store.sendCommand(
      () => sanitizers().sendSanitizeAndAccessoryUpdateMsg(updates),
      ble.CMD_SEND_FIRMWARE_UPDATE_ACK,
      {
        messageIfUserLeft: (lateAnswer) => cloudUpgradeText(lateAnswer?.retCode),
        onDismiss: this.closeOffer,
      },
    );
    if (!answer) {
      return;
    }
    this.closeOffer();
    const { pageView } = this.store;
    const content = cloudUpgradeText(answer.retCode);
    if (answer.retCode === SUCCESS) {
      const headerTitle = strings('common.tipTxt');
      showPopupAndGoBack(pageView, { headerTitle, content }, () => pageView.resetMainPage());
    } else {
      pageView.showTip(content);
    }
  }

  // Updates over Bluetooth

  /** First asks the sanitizer whether a transfer was interrupted, because the phone can resume it. */
  private async offerBleUpgrade(update: FirmwareUpdate): Promise<void> {
    const { store } = this;
    const answerCode = ble.CMD_GET_UPGRADE_RECORD_ACK;
    const send = () => sanitizers().sendGetUpgradeRecord();
    const answer = await store.sendCommand(send, answerCode);
    if (!answer) {
      return;
    }
    const { retCode, upgradeRecord: record } = answer;
    const hasRecord = retCode === SUCCESS && record !== undefined && record.status <= INTERRUPTED;
    if (!hasRecord && retCode !== NEEDS_INTERMEDIATE_PACKAGE) {
      store.pageView.showHUDMessage(strings('sanitizerInfoPage.firmwareUpgradeFailedPopContent'));
      return;
    }
    const bleUpgrade = new BleUpgrade(store, update, hasRecord ? record : null);
    const isRecordOfOtherVersion =
      record?.status === INTERRUPTED && record.pkgVersion !== update.firVersion;
    // Unpacks an archive that is already on the phone, so that the offer can show the estimated time. If the
    // transfer of another version was interrupted, the user starts over with "Download".
    const canPrepareNow = update.isDownload && !isRecordOfOtherVersion;
    const hasFailed = canPrepareNow && !(await bleUpgrade.prepare());
    if (store.hasUserLeft) {
      return;
    }
    if (hasFailed) {
      // `TransferPopup` shows the error.
      this.showTransfer(bleUpgrade);
    } else {
      this.offerView.show(
        <OfferDialog
          offer={createBleOffer(this.card, update)}
          bleUpgrade={bleUpgrade}
          onPress={() => this.downloadOrTransfer(bleUpgrade)}
          onClose={this.closeOffer}
        />,
        this.closeOffer,
      );
    }
  }

  private async downloadOrTransfer(bleUpgrade: BleUpgrade): Promise<void> {
    const { store } = this;
    if (bleUpgrade.phase === 'offered') {
      if (!(await bleUpgrade.prepare()) && this.offerView.isOpen) {
        this.closeOffer();
        this.showTransfer(bleUpgrade);
      }
      return;
    }
    this.closeOffer();
    if (!this.hasEnoughPower) {
      // The user may have connected the charger since the last status. The answer updates `hasEnoughPower`.
      const send = () => sanitizers().getDeviceInfo();
      await store.sendCommand(send, ble.CMD_GET_SYSTEM_INFO_ACK, { isOptional: true });
    }
    if (!this.hasEnoughPower) {
      store.pageView.showTip(strings('sanitizerInfoPage.deviceLowPowerPopContent'));
    } else if (
      // The sanitizer restarts during the update, and the phone then has to find it again.
      (await this.readiness.ensure()) &&
      this.readiness.checkBleIdentifiersOrGoBack(this.profile)
    ) {
      this.showTransfer(bleUpgrade);
      await bleUpgrade.start(this.card, this.profile);
    }
  }

  private showTransfer(bleUpgrade: BleUpgrade) {
    const close = () => {
      this.transferView.hide();
      this.store.pageView.goBack();
    };
    this.transferView.show(<TransferPopup bleUpgrade={bleUpgrade} onEnd={close} />);
  }
}

function cloudUpgradeText(retCode: number | undefined): string {
  switch (retCode) {
    case SUCCESS:
      return strings('sanitizerInfoPage.mqttFirmwareUpgradePopContent');
    case POWERED_OFF:
      return strings('sanitizerInfoPage.mqttUpgradeButDeviceOffPopContent');
    default:
      return strings('sanitizerInfoPage.firmwareUpgradeFailedPopContent');
  }
}
