import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';

const toReturn = 'selectDevicePage.resourceLoadFailPopCancelButtonTitle';
const toConfirm = 'common.confirmTxt';

/** Why a code leads nowhere, and the button under that. */
const refusals = {
  incomplete: ['generalScanCodePage.QRCodeErrorPopContent', toReturn],
  unknown: ['generalScanCodePage.QRCodeErrorPopContent', toConfirm],
  noCatalogue: ['selectDevicePage.resourceLoadFailPopContent', toReturn],
  noRoad: ['generalScanCodePage.doNotSupportPopContent2', toConfirm],
  otherApp: ['bindScanQRLockGuidePage.scanQRNotSupportTitle', toConfirm],
  incompletePairing: ['bindScanQRLockGuidePage.bleParingQRParamErrorTitle', toConfirm],
} as const;

export type Refusal = keyof typeof refusals;

/** The button closes the screen too, except where the code is right but for its data. */
export function refuseCode({ pageView }: BasePageStore, refusal: Refusal): void {
  const [content, button] = refusals[refusal];
  const isTip = refusal === 'otherApp' || refusal === 'incompletePairing';
  pageView.showWarnPopup({
    headerTitle: isTip ? strings('common.tipTxt') : undefined,
    content: strings(content),
    cancelable: isTip,
    confirmBtnTxt: strings(button),
    confirmBtnOnPress: refusal === 'incompletePairing' ? undefined : () => pageView.goBack(),
  });
}
