import { addAppStateListener } from '@platform/appState';
import { readOut } from '@platform/screenReader';
import { observable, observableRef, runInAction, when } from 'mobx';

/** How long a toast stays, in milliseconds. */
export const TOAST = { SHORT: 2000, LONG: 3500 } as const;

/** The short message on show. There is one for the whole app, and a new one takes its place. */
class Toasts {
  @observableRef accessor current: { readonly text: string } | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly covers = observable.set<() => boolean>([], { deep: false });
  private forgetNext: () => void = () => undefined;

  show(text: string, duration: number = TOAST.SHORT): void {
    this.forgetNext();
    this.forgetNext = when(
      () => ![...this.covers].some((isShown) => isShown()),
      () => {
        clearTimeout(this.timer);
        this.put({ text });
        readOut(text, true);
        this.timer = setTimeout(() => this.put(undefined), duration);
      },
    );
  }

  /** Something else wants to be read in its place. */
  end(): void {
    this.forgetNext();
    clearTimeout(this.timer);
    this.put(undefined);
  }

  /** Toasts wait while `isShown`, until the function that comes back is called. */
  waitBehind(isShown: () => boolean): () => void {
    runInAction(() => this.covers.add(isShown));
    return () => runInAction(() => void this.covers.delete(isShown));
  }

  protected put(toast: Toasts['current']) {
    runInAction(() => {
      this.current = toast;
    });
  }
}

export const toasts = new Toasts();

/** Several may come at once, each about something else: one stays above the next until it has had its time. */
class LateNews extends Toasts {
  /** By the outcome that each tells. */
  private readonly lines = new Map<object, string>();

  tell(outcome: object, text: string): void {
    this.lines.set(outcome, text);
    this.showAll();
  }

  /** Who has given the same order once more, and waits for it this time, reads its end on the screen. */
  drop(outcome: object): void {
    if (this.lines.delete(outcome)) {
      this.showAll();
    }
  }

  private showAll() {
    const texts = new Set(this.lines.values());
    if (texts.size > 0) {
      this.show([...texts].join('\n'), TOAST.LONG);
    } else {
      this.end();
    }
  }

  protected override put(toast: Toasts['current']) {
    if (!toast) {
      this.lines.clear();
    }
    super.put(toast);
  }
}

/** What has become of orders that nobody waits for any more. It shows beside all that is done meanwhile. */
export const lateNews = new LateNews();

const isAway = observable.box(false);

/** The user is in another app. */
export const isReaderAway = (): boolean => isAway.get();

/**
 * Behind other apps nobody reads a toast, and its time goes by as well: there they wait for the user. Gives back the
 * function that ends this.
 */
export function keepForReader(): () => void {
  const ends = [toasts, lateNews].map((one) => one.waitBehind(isReaderAway));
  ends.push(addAppStateListener((state) => runInAction(() => isAway.set(state !== 'active'))));
  ends.push(() => runInAction(() => isAway.set(false)));
  return () => {
    for (const end of ends) {
      end();
    }
  };
}
