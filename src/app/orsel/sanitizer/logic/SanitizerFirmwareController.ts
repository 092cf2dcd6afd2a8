import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { queued } from '@orsel/foundation/results/queued';
import { BleConstant as ble } from './BleConstant';
import {
  type FirmwareUpdate,
  type FirmwareUpdates,
  findUpdates,
  updatePayload,
} from './firmware/findUpdates';
import { type Transfer, transferFirmware } from './firmware/transfer';
import { preparePackage, type UpgradeRecord } from './firmware/upgradePackage';
import type { SanitizerVersions } from './records/SanitizerVersions';
import { SanitizerBleController } from './SanitizerBleController';
import { sendBleData, sendMqttDataToSanitizer } from './sending';

/**
 * Firmware updates. A sanitizer that is connected to the cloud downloads new firmware itself, after
 * `sendSanitizeAndAccessoryUpdateMsg`. Otherwise the phone downloads the firmware and sends it over
 * Bluetooth: `sendGetUpgradeRecord` asks how much of it the sanitizer already has, `getUpgradePkgDescFile`
 * prepares the package, and `upgradeOverBle` sends the package.
 */
export abstract class SanitizerFirmwareController extends SanitizerBleController {
  /** Returns the available updates for the sanitizer and its accessory. */
  checkSanitizeNewVersionV3(card: CardDeviceInfoModel, versions: SanitizerVersions) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_NEW_VERSION_V3, () =>
      findUpdates(card, versions),
    );
  }

  checkSanitizeHasNewVersionV3(card: CardDeviceInfoModel, versions: SanitizerVersions) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_HAS_NEW_VERSION_V3, async () =>
      Object.values(await findUpdates(card, versions)).some(Boolean),
    );
  }

  /** Tells the sanitizer and its accessory to download and install the updates. */
  sendSanitizeAndAccessoryUpdateMsg(updates: FirmwareUpdates) {
    return this.sendCommand(
      ble.CMD_SEND_FIRMWARE_UPDATE,
      updatePayload(updates),
      sendMqttDataToSanitizer,
    );
  }

  // Updates over Bluetooth

  /** The sanitizer answers with an `UpgradeRecord` or with the return code `NEEDS_INTERMEDIATE_PACKAGE`. */
  sendGetUpgradeRecord() {
    return this.sendCommand(ble.CMD_GET_UPGRADE_RECORD, [], sendBleData);
  }

  /**
   * Downloads the package if necessary, unpacks it and returns its description. `record` is null if the
   * sanitizer has answered `NEEDS_INTERMEDIATE_PACKAGE`: its firmware is so old that it first has to install
   * an intermediate version. Queued, because all packages share one folder.
   */
  @queued()
  getUpgradePkgDescFile(update: FirmwareUpdate, record: UpgradeRecord | null) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_UPGRADE_PKG_DESC, () =>
      preparePackage(update, record),
    );
  }

  /**
   * Restarts the sanitizer in upgrade mode, reconnects, and sends the files that it doesn't have yet. Always
   * disconnects at the end.
   */
  upgradeOverBle(transfer: Transfer) {
    return this.run(DomainType.SANITIZER_LOCAL_GO_IN_UPSTATE, () => transferFirmware(transfer));
  }
}
