import { addAppStateListener } from '@platform/appState';
import { announceForAccessibility } from '@platform/screenReader';
import { observable, observableRef, runInAction, when } from 'mobx';

export const TOAST_DURATION_MS = { SHORT: 2000, LONG: 3500 } as const;

/** Shows one toast at a time. A new toast replaces the visible one. */
class Toasts {
  @observableRef accessor current: { readonly text: string } | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly pauseConditions = observable.set<() => boolean>([], { deep: false });
  private cancelNext: () => void = () => undefined;

  show(text: string, duration: number = TOAST_DURATION_MS.SHORT): void {
    this.cancelNext();
    this.cancelNext = when(
      () => ![...this.pauseConditions].some((isPaused) => isPaused()),
      () => {
        clearTimeout(this.timer);
        this.setCurrent({ text });
        // High priority, because a toast often shows just before the screen changes.
        announceForAccessibility(text, true);
        this.timer = setTimeout(() => this.setCurrent(undefined), duration);
      },
    );
  }

  hide(): void {
    this.cancelNext();
    clearTimeout(this.timer);
    this.setCurrent(undefined);
  }

  /** Delays new toasts while `isPaused` returns true. Call the returned function to remove the condition. */
  pauseWhile(isPaused: () => boolean): () => void {
    runInAction(() => this.pauseConditions.add(isPaused));
    return () => runInAction(() => void this.pauseConditions.delete(isPaused));
  }

  protected setCurrent(toast: Toasts['current']) {
    runInAction(() => {
      this.current = toast;
    });
  }
}

export const toasts = new Toasts();

/** A new text is added to the visible toast instead of replacing it. */
class LateToasts extends Toasts {
  /** Messages by the `Outcome` of the change that they describe. */
  private readonly messages = new Map<object, string>();

  add(outcome: object, text: string): void {
    this.messages.set(outcome, text);
    this.showAll();
  }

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

/** Shows the results of changes that the user no longer waits for. */
export const lateToasts = new LateToasts();

const isInactive = observable.box(false);

export const isAppInactive = (): boolean => isInactive.get();

/** Delays new toasts until the app is active again. Returns a function that stops this. */
export function pauseToastsWhileInactive(): () => void {
  const cleanups = [toasts, lateToasts].map((one) => one.pauseWhile(isAppInactive));
  cleanups.push(
    addAppStateListener((state) => runInAction(() => isInactive.set(state !== 'active'))),
  );
  cleanups.push(() => runInAction(() => isInactive.set(false)));
  return () => {
    for (const cleanup of cleanups) {
      cleanup();
    }
  };
}
