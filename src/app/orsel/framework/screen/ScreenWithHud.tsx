import { strings } from '@orsel/i18n/strings';
import { LoadingIndicator } from '../hud/LoadingIndicator';
import { toasts } from '../hud/toasts';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithAccountExits } from './ScreenWithAccountExits';

interface LoadingOptions {
  /** Milliseconds before it shows, so that quick answers show nothing; 0 shows it at once. */
  delay?: number;
  message?: string;
  /** Milliseconds after which it goes by itself, in case the answer never comes. */
  timeout?: number;
}

type Timer = ReturnType<typeof setTimeout>;

/** The loading indicator and toasts. */
export abstract class ScreenWithHud<
  Props extends ScreenCoreProps,
> extends ScreenWithAccountExits<Props> {
  private readonly delayedShows = new Set<Timer>();
  private loadingTimeoutTimer: Timer | undefined;

  /** Requests are not counted: one `hidenHUDLoading` ends them all. */
  showHUDLoading(options?: LoadingOptions): void {
    const { delay = 2000, message, timeout = 5000 } = options ?? {};
    if (delay === 0) {
      this.HUDloadingView(message, timeout);
      return;
    }
    const delayed = setTimeout(() => {
      this.delayedShows.delete(delayed);
      this.HUDloadingView(message, timeout);
    }, delay);
    this.delayedShows.add(delayed);
  }

  HUDloadingView(message: string | undefined, timeout: number): void {
    this.HUDloadingViewNoAutoHidden(message);
    this.loadingTimeoutTimer = setTimeout(this.hidenHUDLoading, timeout);
  }

  /** Stays until it is hidden. */
  HUDloadingViewNoAutoHidden(message = strings('common.hubLoadingTitle')): void {
    clearTimeout(this.loadingTimeoutTimer);
    this.overlays.loadingView.show(<LoadingIndicator message={message} />);
  }

  hidenHUDLoading = (): void => {
    clearTimeout(this.loadingTimeoutTimer);
    for (const delayed of this.delayedShows) {
      clearTimeout(delayed);
    }
    this.delayedShows.clear();
    this.overlays.loadingView.hide();
  };

  /** Gives the answer, and shows the loading indicator for as long as it takes. */
  async whileLoading<Answer>(answer: Promise<Answer>): Promise<Answer> {
    this.showHUDLoading();
    try {
      return await answer;
    } finally {
      this.hidenHUDLoading();
    }
  }

  /** A toast outlives the screen that showed it. `TOAST` names the durations. */
  showHUDMessage(text: string, duration?: number): void {
    toasts.show(text, duration);
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.hidenHUDLoading();
  }
}
