import { strings } from '@orsel/i18n/strings';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';
import { WarnPopup, type WarnPopupOptions } from './WarnPopup';

type ConfirmOptions = Omit<
  WarnPopupOptions,
  'canBtnOnPress' | 'confirmBtnOnPress' | 'duration' | 'cancelable'
>;

/**
 * Asks the user to confirm an action. Resolves to true only if the confirm button was pressed:
 *
 *     if (await confirm(this.pageView, { content, isDestructive: true })) …
 */
export async function confirm(
  { overlays: { warnView } }: { overlays: ScreenOverlays },
  options: ConfirmOptions,
): Promise<boolean> {
  const answer = await warnView.prompt<true>((resolve) => (
    <WarnPopup
      canBtnTxt={strings('common.cancelTxt')}
      confirmBtnTxt={strings('common.confirmTxt')}
      {...options}
      confirmBtnOnPress={() => resolve(true)}
      // `handler` belongs to the pressed button. Without a handler, as for "cancel", the answer is undefined.
      close={(handler) => (handler ?? resolve)()}
    />
  ));
  return answer ?? false;
}
