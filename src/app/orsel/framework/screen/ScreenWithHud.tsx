import { Waiting } from '../hud/LoadingController';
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
  private readonly waiting = new Waiting(this.overlays.loadingView, this.basePageStore);
  private readonly waitingElsewhere = new Waiting(
    this.overlays.noticeLoadingView,
    this.basePageStore,
  );

  /**
   * Gives what the work gives, and shows the loading indicator for as long as it takes. When the user has
   * given it up meanwhile, `isLeft` is true as the store goes on.
   */
  async whileLoading<Answer>(
    work: Promise<Answer>,
    { delay = SHORT_WAIT, isSeenEverywhere = false, ...options }: LoadingOptions = {},
  ): Promise<Answer> {
    const { ways, isInFront } = this.basePageStore;
    const waiting = isSeenEverywhere && !isInFront ? this.waitingElsewhere : this.waiting;
    // What follows upon something given up goes on unseen.
    const isWanted = !ways.isGivenUp;
    const show = () => isWanted && waiting.begin(work, options);
    const timer = delay > 0 ? setTimeout(show, delay) : void show();
    const end = ways.begin();
    try {
      return await work;
    } finally {
      clearTimeout(timer);
      waiting.end(work);
      end();
    }
  }

  /** A toast outlives the screen that showed it. `TOAST` names the durations. */
  showHUDMessage(text: string, duration?: number): void {
    if (!this.waiting.hasSaid(text)) {
      toasts.show(text, duration);
    }
  }
}
