import { observableRef, runInAction } from 'mobx';

/** How long a toast stays, in milliseconds. */
export const TOAST = { SHORT: 2000, LONG: 3500 } as const;

/** The short message on show. There is one for the whole app, and a new one takes its place. */
class Toasts {
  @observableRef accessor current: { readonly text: string } | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;

  show(text: string, duration: number = TOAST.SHORT): void {
    clearTimeout(this.timer);
    this.put({ text });
    this.timer = setTimeout(() => this.put(undefined), duration);
  }

  /** Something else wants to be read in its place. */
  end(): void {
    clearTimeout(this.timer);
    this.put(undefined);
  }

  private put(toast: Toasts['current']) {
    runInAction(() => {
      this.current = toast;
    });
  }
}

export const toasts = new Toasts();
