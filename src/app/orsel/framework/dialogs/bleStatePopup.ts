import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import type { WarnPopupOptions } from './WarnPopup';

export interface BleStateOptions {
  /** Result code of the attempt to start advertising. */
  state: number;
  /** Handler for popups with a single button. */
  btnOnPress?: () => void;
  /** Handler for the popup that offers to turn on Bluetooth. */
  openBleConfirmOnPress?: () => void;
  /** Handler of the cancel button in the same popup. */
  openBleCanOnPress?: () => void;
}

/** Returns the popup that explains why the phone can't use Bluetooth, or undefined if it can. */
export function bleStatePopup(options: BleStateOptions): WarnPopupOptions | undefined {
  switch (options.state) {
    case PeripheralBleConstant.BLUETOOTH_NOT_OPEN:
      return {
        content: strings('common.bleNotOpenPopContent'),
        cancelable: false,
        canBtnTxt: strings('common.cancelTxt'),
        canBtnOnPress: options.openBleCanOnPress,
        confirmBtnTxt: strings('common.bleNotOpenPopConfirmButtonTitle'),
        confirmBtnOnPress: options.openBleConfirmOnPress,
      };
    case PeripheralBleConstant.BLUETOOTH_NOT_SUPPORT:
      return {
        content: strings('common.bleNotSupportPopContent'),
        cancelable: false,
        confirmBtnTxt: strings('common.confirmTxt'),
        confirmBtnOnPress: options.btnOnPress,
      };
    case PeripheralBleConstant.BLUETOOTH_NOT_AUTH:
      return {
        content: strings('common.noBlePermissionPopContent'),
        cancelable: false,
        confirmBtnTxt: strings('common.noBlePermissionPopConfirmButtonTitle'),
        confirmBtnOnPress: options.btnOnPress,
      };
    default:
      return undefined;
  }
}
