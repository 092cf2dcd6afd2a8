import { WarnPopup, type WarnPopupOptions } from '../dialogs/WarnPopup';
import { type OverlayScreen, OverlaySlot } from '../overlay/OverlaySlot';
import type { StoreCore } from '../StoreCore';
import { runAsAction } from '../screen/runAsAction';

/** A popup with a countdown to an automatic action. */
export class CountdownPopup {
  private readonly popup: OverlaySlot;
  private stopCountdown: () => void = () => undefined;

  /** The popup shows while `screen` is focused. */
  constructor(
    private readonly store: StoreCore,
    screen: OverlayScreen = store,
  ) {
    this.popup = new OverlaySlot(screen);
  }

  /**
   * `optionsFor` returns the popup's options for the seconds left. Any button of the popup stops the
   * countdown.
   */
  start(seconds: number, optionsFor: (left: number) => WarnPopupOptions, onEnd: () => void): void {
    this.show(optionsFor(seconds));
    this.stopCountdown = this.store.countDown(seconds, (left) => {
      if (left > 0) {
        this.draw(optionsFor(left));
      } else {
        this.close(onEnd);
      }
    });
  }

  /** Shows a popup without a countdown. */
  show(options: WarnPopupOptions): void {
    this.hide();
    this.draw(options);
  }

  hide(): void {
    this.stopCountdown();
    this.popup.hide();
  }

  private draw(options: WarnPopupOptions) {
    this.popup.show(<WarnPopup {...options} close={this.close} />);
  }

  private readonly close = (handler?: () => void) => {
    this.hide();
    runAsAction(handler);
  };
}
