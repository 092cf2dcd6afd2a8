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
 * New firmware. A sanitizer that the cloud reaches fetches it itself (`sendSanitizeAndAccessoryUpdateMsg`).
 * To others the phone brings it: `sendGetUpgradeRecord` asks how far the last try came,
 * `getUpgradePkgDescFile` makes the package ready, and `upgradeNearby` does the rest.
 */
export abstract class SanitizerFirmwareController extends SanitizerBleController {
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

  /** Always through the cloud. */
  sendSanitizeAndAccessoryUpdateMsg(updates: FirmwareUpdates) {
    return this.sendCommand(
      ble.CMD_SEND_FIRMWARE_UPDATE,
      updatePayload(updates),
      sendMqttDataToSanitizer,
    );
  }

  // From the phone, over Bluetooth

  /** The answer has the record, or is NEEDS_INTERMEDIATE_PACKAGE. */
  sendGetUpgradeRecord() {
    return this.sendCommand(ble.CMD_GET_UPGRADE_RECORD, [], sendBleData);
  }

  /**
   * Downloads the package unless it is here. `record`: null for NEEDS_INTERMEDIATE_PACKAGE. There is one folder
   * for all packages.
   */
  @queued()
  getUpgradePkgDescFile(update: FirmwareUpdate, record: UpgradeRecord | null) {
    return this.run(DomainType.SANITIZER_LOCAL_GET_UPGRADE_PKG_DESC, () =>
      preparePackage(update, record),
    );
  }

  /**
   * Brings the package to the sanitizer: has it restart, connects it again and sends what it doesn't have
   * yet. Ends when all is there, or else fails; the link has ended then in any case.
   */
  upgradeOverBle(transfer: Transfer) {
    return this.run(DomainType.SANITIZER_LOCAL_GO_IN_UPSTATE, () => transferFirmware(transfer));
  }
}
