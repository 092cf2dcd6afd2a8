import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';

const returnKey = 'selectDevicePage.resourceLoadFailPopCancelButtonTitle';
const confirmKey = 'common.confirmTxt';

/** Why a code leads nowhere, and the button under that. */
const scanErrors = {
  incomplete: ['generalScanCodePage.QRCodeErrorPopContent', returnKey],
  unknown: ['generalScanCodePage.QRCodeErrorPopContent', confirmKey],
  noCatalogue: ['selectDevicePage.resourceLoadFailPopContent', returnKey],
  unsupported: ['generalScanCodePage.doNotSupportPopContent2', confirmKey],
  otherApp: ['bindScanQRLockGuidePage.scanQRNotSupportTitle', confirmKey],
  incompletePairing: ['bindScanQRLockGuidePage.bleParingQRParamErrorTitle', confirmKey],
} as const;

export type ScanError = keyof typeof scanErrors;

/** The scanner has seen its one code, so that there is nothing more to do on its screen. */
export function showScanError({ pageView }: BasePageStore, error: ScanError): void {
  const [content, button] = scanErrors[error];
  const isTip = error === 'otherApp' || error === 'incompletePairing';
  showPopupAndGoBack(pageView, {
    headerTitle: isTip ? strings('common.tipTxt') : undefined,
    content: strings(content),
    confirmBtnTxt: strings(button),
  });
}
