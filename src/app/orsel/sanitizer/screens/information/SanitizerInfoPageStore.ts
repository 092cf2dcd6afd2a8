import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { removeDevice } from '@orsel/framework/devices/removeDevice';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { callNumber, copyInfo } from '@orsel/framework/information/infoActions';
import {
  ManagedSanitizerStore,
  type SanitizerMessageHandlers,
} from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { actionBound, computed } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { FirmwareUpgrade } from './FirmwareUpgrade';
import { type InformationRow, informationRows } from './informationRows';

const MIN_UPDATE_BATTERY_PERCENT = 50;

export class SanitizerInfoPageStore extends ManagedSanitizerStore {
  readonly name = 'SanitizerInfoPageStore';
  readonly upgrade: FirmwareUpgrade;

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: ({ retCode, systemInfo: { chargeStatus, batteryValue } }) => {
      if (retCode === 0) {
        const isCharging = chargeStatus !== ble.CHARGE_STATUS.NO_CHARGING;
        this.upgrade.hasEnoughPower = isCharging || batteryValue >= MIN_UPDATE_BATTERY_PERCENT;
      }
    },
  };

  constructor(private readonly params: ParamsOf<'sanitizerInfo'>) {
    super();
    this.upgrade = new FirmwareUpgrade(this, params.deviceInfo, params.deviceProfile);
    this.upgrade.hasEnoughPower = params.deviceCanUpgrade;
  }

  get card(): CardDeviceInfoModel {
    return this.params.deviceInfo;
  }

  @computed get rows(): readonly InformationRow[] {
    return informationRows(this.card, this.params.deviceProfile, this.params.hasNewVersion());
  }

  override componentDidMount(): void {
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (state) => {
      // Losing Bluetooth isn't an error during an update, or if the cloud can reach the sanitizer.
      const isUpdating = this.upgrade.isTransferring || sanitizers().isFetchingFirmware();
      if (state !== ble.BIND_SUCCESS && !isUpdating && !sanitizers().getAccessoryOnline()) {
        this.showConnectionLost();
      }
    });
  }

  private showConnectionLost() {
    this.upgrade.closeOffer();
    showPopupAndGoBack(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('common.bleDisconnectErrorMsg'),
      cancelable: true,
    });
  }

  handlePress(row: InformationRow): unknown {
    switch (row.action) {
      case 'rename':
        return this.rename();
      case 'upgrade':
        return this.upgrade.checkForUpdate();
      case 'copy':
        return copyInfo(this.pageView, row);
      case 'call':
        return callNumber(row);
      case 'open':
        return cards().openBrowser(row.value);
      default:
        return undefined;
    }
  }

  private rename() {
    // `editInfo` can also rename sanitizers.
    const { card: lockInfo } = this;
    this.pageView.navigate('editInfo', {
      type: 'changeLockName',
      params: { lockSn: lockInfo.sn },
      textValue: lockInfo.name,
      lockInfo,
      title: strings('sanitizerInfoPage.settingDeviceNameTitle'),
    });
  }

  @actionBound async deleteDevice(): Promise<void> {
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: strings('sanitizerInfoPage.deleteDevicePopTitle'),
      content: strings('sanitizerInfoPage.deleteDevicePopContent'),
      isDestructive: true,
    });
    if (isConfirmed) {
      // This also closes all screens of the sanitizer.
      await removeDevice(this, this.card);
    }
  }
}
