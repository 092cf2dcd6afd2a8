import { WarnPopup, type WarnPopupOptions } from '../dialogs/WarnPopup';
import { OverlaySlot } from '../overlay/OverlaySlot';
import type { StoreCore } from '../StoreCore';
import { runAsAction } from '../screen/runAsAction';

/** A pop-up that says how many seconds are left until something happens by itself. */
export class CountdownPopup {
  private readonly popup = new OverlaySlot();
  private stop: () => void = () => undefined;

  constructor(private readonly store: StoreCore) {}

  /** `contentAt` gives the pop-up for so many seconds; any of its buttons ends the countdown. */
  start(seconds: number, contentAt: (left: number) => WarnPopupOptions, atEnd: () => void): void {
    this.end();
    const close = (handler?: () => void) => {
      this.end();
      runAsAction(handler);
    };
    const draw = (left: number) =>
      this.popup.show(<WarnPopup {...contentAt(left)} close={close} />);
    draw(seconds);
    const stopCounting = this.store.countDown(seconds, (left) =>
      left > 0 ? draw(left) : close(atEnd),
    );
    const closeWithScreen = this.store.untilUnmount(() => this.popup.hide());
    this.stop = () => {
      stopCounting();
      closeWithScreen();
    };
  }

  end(): void {
    this.stop();
    this.popup.hide();
  }
}
