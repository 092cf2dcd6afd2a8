import { addAppStateListener } from '@platform/appState';
import { announceForAccessibility } from '@platform/screenReader';
import { observable, observableRef, runInAction, when } from 'mobx';

/** How long a toast stays, in milliseconds. */
export const TOAST_DURATION_MS = { SHORT: 2000, LONG: 3500 } as const;

/** The short message on show. There is one for the whole app, and a new one takes its place. */
class Toasts {
  @observableRef accessor current: { readonly text: string } | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly pauseConditions = observable.set<() => boolean>([], { deep: false });
  private cancelNext: () => void = () => undefined;

  show(text: string, duration: number = TOAST_DURATION_MS.SHORT): void {
    this.cancelNext();
    this.cancelNext = when(
      () => ![...this.pauseConditions].some((isShown) => isShown()),
      () => {
        clearTimeout(this.timer);
        this.setCurrent({ text });
        announceForAccessibility(text, true);
        this.timer = setTimeout(() => this.setCurrent(undefined), duration);
      },
    );
  }

  /** Something else wants to be read in its place. */
  hide(): void {
    this.cancelNext();
    clearTimeout(this.timer);
    this.setCurrent(undefined);
  }

  /** Toasts wait while `isShown`, until the function that comes back is called. */
  pauseWhile(isShown: () => boolean): () => void {
    runInAction(() => this.pauseConditions.add(isShown));
    return () => runInAction(() => void this.pauseConditions.delete(isShown));
  }

  protected setCurrent(toast: Toasts['current']) {
    runInAction(() => {
      this.current = toast;
    });
  }
}

export const toasts = new Toasts();

/** Several may come at once, each about something else: one stays above the next until it has had its time. */
class LateToasts extends Toasts {
  /** By the outcome that each tells. */
  private readonly messages = new Map<object, string>();

  add(outcome: object, text: string): void {
    this.messages.set(outcome, text);
    this.showAll();
  }

  /** Who has given the same order once more, and waits for it this time, reads its end on the screen. */
  remove(outcome: object): void {
    if (this.messages.delete(outcome)) {
      this.showAll();
    }
  }

  private showAll() {
    const texts = new Set(this.messages.values());
    if (texts.size > 0) {
      this.show([...texts].join('\n'), TOAST_DURATION_MS.LONG);
    } else {
      this.hide();
    }
  }

  protected override setCurrent(toast: Toasts['current']) {
    if (!toast) {
      this.messages.clear();
    }
    super.setCurrent(toast);
  }
}

/** What has become of orders that nobody waits for any more. It shows beside all that is done meanwhile. */
export const lateToasts = new LateToasts();

const isInactive = observable.box(false);

/** The user is in another app. */
export const isAppInactive = (): boolean => isInactive.get();

/**
 * Behind other apps nobody reads a toast, and its time goes by as well: there they wait for the user. Gives back the
 * function that ends this.
 */
export function pauseToastsWhileInactive(): () => void {
  const ends = [toasts, lateToasts].map((one) => one.pauseWhile(isAppInactive));
  ends.push(addAppStateListener((state) => runInAction(() => isInactive.set(state !== 'active'))));
  ends.push(() => runInAction(() => isInactive.set(false)));
  return () => {
    for (const end of ends) {
      end();
    }
  };
}
