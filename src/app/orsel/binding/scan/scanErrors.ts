import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';

const returnTextKey = 'selectDevicePage.resourceLoadFailPopCancelButtonTitle';
const confirmTextKey = 'common.confirmTxt';

/** Text keys of the message and its button. */
const scanErrors = {
  /** The code contains a link to activate or deactivate a device (`ACTIVATE_URL`), which lacks a field. */
  incomplete: ['generalScanCodePage.QRCodeErrorPopContent', returnTextKey],
  /** The app doesn't know this kind of code. */
  unknown: ['generalScanCodePage.QRCodeErrorPopContent', confirmTextKey],
  noCatalogue: ['selectDevicePage.resourceLoadFailPopContent', returnTextKey],
  /** No known model matches the code, or the model can't be added by QR code. */
  unsupported: ['generalScanCodePage.doNotSupportPopContent2', confirmTextKey],
  /** The device is managed with another app. */
  otherApp: ['bindScanQRLockGuidePage.scanQRNotSupportTitle', confirmTextKey],
  /** The code contains a link for Bluetooth pairing (`BLE_PAIRING_URL`), which lacks a field. */
  incompletePairing: ['bindScanQRLockGuidePage.bleParingQRParamErrorTitle', confirmTextKey],
} as const;

export type ScanError = keyof typeof scanErrors;

/** Shows the error, then closes the screen, because the scanner stops after one code. */
export function showScanError({ pageView }: BasePageStore, error: ScanError): void {
  const [content, button] = scanErrors[error];
  const isTip = error === 'otherApp' || error === 'incompletePairing';
  showPopupAndGoBack(pageView, {
    headerTitle: isTip ? strings('common.tipTxt') : undefined,
    content: strings(content),
    confirmBtnTxt: strings(button),
  });
}
