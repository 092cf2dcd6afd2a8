import { strings } from '@orsel/i18n/strings';
import { LoadingIndicator } from '../hud/LoadingIndicator';
import type { LoadingOptions } from '../hud/LoadingOptions';
import { toasts } from '../hud/toasts';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithAccountExits } from './ScreenWithAccountExits';

/** After this time (in milliseconds) people wonder whether anything happens. */
const SHORT_WAIT = 300;

/** The loading indicator and toasts. */
export abstract class ScreenWithHud<
  Props extends ScreenCoreProps,
> extends ScreenWithAccountExits<Props> {
  /** Pieces of work for which the indicator is on show; it goes with the last one. */
  private readonly waitedFor = new Set<object>();

  /** Gives what the work gives, and shows the loading indicator for as long as it takes. */
  async whileLoading<Answer>(
    work: Promise<Answer>,
    { delay = SHORT_WAIT, message = strings('common.hubLoadingTitle') }: LoadingOptions = {},
  ): Promise<Answer> {
    const show = () => {
      this.waitedFor.add(work);
      // Whoever doesn't want to wait may leave: the back key first takes the indicator away.
      this.overlays.loadingView.show(<LoadingIndicator message={message} />, () =>
        this.overlays.loadingView.hide(),
      );
    };
    const timer = delay > 0 ? setTimeout(show, delay) : void show();
    try {
      return await work;
    } finally {
      clearTimeout(timer);
      if (this.waitedFor.delete(work) && this.waitedFor.size === 0) {
        this.overlays.loadingView.hide();
      }
    }
  }

  /** A toast outlives the screen that showed it. `TOAST` names the durations. */
  showHUDMessage(text: string, duration?: number): void {
    toasts.show(text, duration);
  }
}
