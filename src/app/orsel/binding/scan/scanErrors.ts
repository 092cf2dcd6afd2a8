import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';

const returnKey = 'selectDevicePage.resourceLoadFailPopCancelButtonTitle';
const confirmKey = 'common.confirmTxt';

/** Text keys of the message and its button. */
const scanErrors = {
  incomplete: ['generalScanCodePage.QRCodeErrorPopContent', returnKey],
  unknown: ['generalScanCodePage.QRCodeErrorPopContent', confirmKey],
  noCatalogue: ['selectDevicePage.resourceLoadFailPopContent', returnKey],
  unsupported: ['generalScanCodePage.doNotSupportPopContent2', confirmKey],
  otherApp: ['bindScanQRLockGuidePage.scanQRNotSupportTitle', confirmKey],
  incompletePairing: ['bindScanQRLockGuidePage.bleParingQRParamErrorTitle', confirmKey],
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
