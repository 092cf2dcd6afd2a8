import { strings } from '@orsel/i18n/strings';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';
import { WarnPopup, type WarnPopupOptions } from './WarnPopup';

type ConfirmOptions = Omit<
  WarnPopupOptions,
  'canBtnOnPress' | 'confirmBtnOnPress' | 'duration' | 'cancelable'
>;

/**
 * Asks before something that the user may not have meant, by the general pop-up. Only its right button
 * says yes: `if (await askWhether(this.pageView, { content, isDangerous: true }))`.
 */
export async function confirm(
  { overlays: { warnView } }: { overlays: ScreenOverlays },
  options: ConfirmOptions,
): Promise<boolean> {
  const answer = await warnView.prompt<true>((give) => (
    <WarnPopup
      canBtnTxt={strings('common.cancelTxt')}
      confirmBtnTxt={strings('common.confirmTxt')}
      {...options}
      confirmBtnOnPress={() => give(true)}
      close={(handler) => (handler ?? give)()}
    />
  ));
  return answer ?? false;
}
