import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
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

/** The scanner has seen its one code, so that there is nothing more to do on its screen. */
export function refuseCode({ pageView }: BasePageStore, refusal: Refusal): void {
  const [content, button] = refusals[refusal];
  const isTip = refusal === 'otherApp' || refusal === 'incompletePairing';
  tellAndLeave(pageView, {
    headerTitle: isTip ? strings('common.tipTxt') : undefined,
    content: strings(content),
    confirmBtnTxt: strings(button),
  });
}
