import { Calendar } from '@components/calendar/Calendar';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { strings } from '@orsel/i18n/strings';
import type { ComponentProps } from 'react';
import { type AlertOptions, queueAlert } from '../dialogs/alertQueue';
import { type BleStateOptions, bleStatePopup } from '../dialogs/bleStatePopup';
import { WarnPopup, type WarnPopupOptions } from '../dialogs/WarnPopup';
import type { OverlaySlot } from '../overlay/OverlaySlot';
import { runAsAction } from './runAsAction';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithHud } from './ScreenWithHud';

type PushMessageOptions = Pick<
  WarnPopupOptions,
  'headerTitle' | 'content' | 'canBtnTxt' | 'confirmBtnTxt' | 'canBtnOnPress' | 'confirmBtnOnPress'
>;

type CalendarOptions = Omit<ComponentProps<typeof Calendar>, 'onCancel'>;

/**
 * The general popup and its variants. A new popup replaces the current one. Pressing a button closes the
 * popup and then runs the handler as a MobX action.
 */
export abstract class ScreenWithPopups<Props extends ScreenCoreProps> extends ScreenWithHud<Props> {
  /** Shows the general popup, not only for warnings. */
  showWarnPopup(options: WarnPopupOptions): void {
    this.showIn(this.overlays.warnView, options);
  }

  private showIn(view: OverlaySlot, options: WarnPopupOptions) {
    const close = (handler?: () => void) => {
      view.hide();
      runAsAction(handler);
    };
    view.show(
      <WarnPopup {...options} close={close} />,
      options.cancelable === false ? undefined : () => view.hide(),
      options.duration,
    );
  }

  /** Hides the popup. */
  hidenWarnPopup = (): void => this.overlays.warnView.hide();

  /** Shows a text in a popup with a single button. */
  showTip(content: string): void {
    this.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content,
      confirmBtnTxt: strings('common.confirmTxt'),
    });
  }

  /** Shows an alert on whichever screen is open. Several alerts queue up. */
  showAlert(alert: AlertOptions): void {
    queueAlert(alert);
  }

  /** Shows a popup on this screen or, if another screen covers it, on the other screen. */
  showPopupOnAnyScreen(options: WarnPopupOptions): void {
    const { warnView, detachedWarnView } = this.overlays;
    // Registered for each popup, because sign-out callbacks run only once.
    onNextSignOut(this.hideDetachedPopup);
    this.showIn(this.basePageStore.isFocused ? warnView : detachedWarnView, options);
  }

  private readonly hideDetachedPopup = () => this.overlays.detachedWarnView.hide();

  showJPushMessagePopup(options: PushMessageOptions): void {
    this.showAlert(options);
  }

  /** Explains why Bluetooth advertising couldn't start. Shows nothing if it has started. */
  showBLEStateDialog(options: BleStateOptions): void {
    const popup = bleStatePopup(options);
    if (popup) {
      this.showWarnPopup(popup);
    }
  }

  /** Asks whether to use this phone as a key although it has no secure key storage. */
  showNotSupportSafeZoneDialog(options: { canOnPress: () => void; btnOnPress: () => void }): void {
    this.showWarnPopup({
      content: strings('common.notSupportSafeZonePopContent'),
      cancelable: false,
      canBtnTxt: strings('common.cancelTxt'),
      canBtnOnPress: options.canOnPress,
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: options.btnOnPress,
    });
  }

  showCalendarPopup({ onSelect, ...days }: CalendarOptions): void {
    this.overlays.warnView.show(
      <Calendar
        {...days}
        onSelect={(date) => {
          this.hidenWarnPopup();
          runAsAction(() => onSelect(date));
        }}
        onCancel={this.hidenWarnPopup}
      />,
      this.hidenWarnPopup,
    );
  }
}
