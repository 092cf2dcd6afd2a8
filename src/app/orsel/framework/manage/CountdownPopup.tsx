import { WarnPopup, type WarnPopupOptions } from '../dialogs/WarnPopup';
import { type OverlayScreen, OverlaySlot } from '../overlay/OverlaySlot';
import type { StoreCore } from '../StoreCore';
import { runAsAction } from '../screen/runAsAction';

/** A pop-up that says how many seconds are left until something happens by itself. */
export class CountdownPopup {
  private readonly popup: OverlaySlot;
  private stop: () => void = () => undefined;

  /** It shows while `screen` is in front. */
  constructor(
    private readonly store: StoreCore,
    screen: OverlayScreen = store,
  ) {
    this.popup = new OverlaySlot(screen);
  }

  /** `contentAt` gives the pop-up for so many seconds; any of its buttons ends the countdown. */
  start(seconds: number, optionsFor: (left: number) => WarnPopupOptions, onEnd: () => void): void {
    this.show(optionsFor(seconds));
    this.stop = this.store.countDown(seconds, (left) => {
      if (left > 0) {
        this.draw(optionsFor(left));
      } else {
        this.close(onEnd);
      }
    });
  }

  /** One that waits for the user, in the place of any other. */
  show(options: WarnPopupOptions): void {
    this.end();
    this.draw(options);
  }

  end(): void {
    this.stop();
    this.popup.hide();
  }

  private draw(options: WarnPopupOptions) {
    this.popup.show(<WarnPopup {...options} close={this.close} />);
  }

  private readonly close = (handler?: () => void) => {
    this.end();
    runAsAction(handler);
  };
}
