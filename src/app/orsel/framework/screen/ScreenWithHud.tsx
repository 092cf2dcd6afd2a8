import { LoadingController } from '../hud/LoadingController';
import type { LoadingOptions } from '../hud/LoadingOptions';
import { toasts } from '../hud/toasts';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithSignOut } from './ScreenWithSignOut';

/** Prevents the indicator from flashing for fast operations. */
const LOADING_DELAY_MS = 300;

/** The loading indicator and toasts. */
export abstract class ScreenWithHud<
  Props extends ScreenCoreProps,
> extends ScreenWithSignOut<Props> {
  private readonly loading = new LoadingController(this.overlays.loadingView, this.basePageStore);
  private readonly anyScreenLoading = new LoadingController(
    this.overlays.anyScreenLoadingView,
    this.basePageStore,
  );

  /**
   * Shows the loading indicator until `work` settles, and returns its result. If the user cancels,
   * the promise still settles with `work`, but the store's `hasUserLeft` is then true.
   */
  async showLoadingWhile<Answer>(
    work: Promise<Answer>,
    { delay = LOADING_DELAY_MS, isShownOnAnyScreen = false, ...options }: LoadingOptions = {},
  ): Promise<Answer> {
    const { pendingTasks, isFocused } = this.basePageStore;
    const loading = isShownOnAnyScreen && !isFocused ? this.anyScreenLoading : this.loading;
    // The next step of a task that the user has cancelled must not show the indicator again.
    const shouldShow = !pendingTasks.isInCancelledTask;
    const show = () => shouldShow && loading.begin(work, options);
    const timer = delay > 0 ? setTimeout(show, delay) : void show();
    const finishTask = pendingTasks.start();
    try {
      return await work;
    } finally {
      clearTimeout(timer);
      loading.end(work);
      finishTask();
    }
  }

  /** Shows a toast, which stays when the screen closes. `duration` is one of `TOAST_DURATION_MS`. */
  showHUDMessage(text: string, duration?: number): void {
    if (!this.loading.isAlreadyShown(text)) {
      toasts.show(text, duration);
    }
  }
}
