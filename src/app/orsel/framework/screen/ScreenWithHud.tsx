import { LoadingController } from '../hud/LoadingController';
import type { LoadingOptions } from '../hud/LoadingOptions';
import { toasts } from '../hud/toasts';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithAccountExits } from './ScreenWithAccountExits';

/** After this time (in milliseconds) people wonder whether anything happens. */
const LOADING_DELAY_MS = 300;

/** The loading indicator and toasts. */
export abstract class ScreenWithHud<
  Props extends ScreenCoreProps,
> extends ScreenWithAccountExits<Props> {
  private readonly loading = new LoadingController(this.overlays.loadingView, this.basePageStore);
  private readonly anyScreenLoading = new LoadingController(
    this.overlays.anyScreenLoadingView,
    this.basePageStore,
  );

  /**
   * Gives what the work gives, and shows the loading indicator for as long as it takes. When the user has
   * given it up meanwhile, `isLeft` is true as the store goes on.
   */
  async showLoadingWhile<Answer>(
    work: Promise<Answer>,
    { delay = LOADING_DELAY_MS, isShownOnAnyScreen = false, ...options }: LoadingOptions = {},
  ): Promise<Answer> {
    const { pendingTasks, isFocused } = this.basePageStore;
    const loading = isShownOnAnyScreen && !isFocused ? this.anyScreenLoading : this.loading;
    // What follows upon something given up goes on unseen.
    const shouldShow = !pendingTasks.isInCancelledTask;
    const show = () => shouldShow && loading.begin(work, options);
    const timer = delay > 0 ? setTimeout(show, delay) : void show();
    const end = pendingTasks.start();
    try {
      return await work;
    } finally {
      clearTimeout(timer);
      loading.end(work);
      end();
    }
  }

  /** A toast outlives the screen that showed it. `TOAST` names the durations. */
  showHUDMessage(text: string, duration?: number): void {
    if (!this.loading.isAlreadyShown(text)) {
      toasts.show(text, duration);
    }
  }
}
