import { Calendar } from '@components/calendar/Calendar';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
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
 * The general pop-up and what is made of it: each takes the place of the one on show. A pressed button
 * first closes its pop-up and then runs its handler, as an action; a touch beside it does nothing.
 */
export abstract class ScreenWithPopups<Props extends ScreenCoreProps> extends ScreenWithHud<Props> {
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

  hidenWarnPopup = (): void => this.overlays.warnView.hide();

  /** Something to know, with nothing to choose. */
  showTip(content: string): void {
    this.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content,
      confirmBtnTxt: strings('common.confirmTxt'),
    });
  }

  /** What has happened meanwhile and concerns the user on whatever screen they are. */
  showAlert(news: AlertOptions): void {
    queueAlert(news);
  }

  /** The answer to a press that may have been on a notification, while another screen was open. */
  showPopupOnAnyScreen(options: WarnPopupOptions): void {
    const { warnView, anyScreenView } = this.overlays;
    onSignOut(this.hideAnyScreenPopup);
    this.showIn(this.basePageStore.isFocused ? warnView : anyScreenView, options);
  }

  private readonly hideAnyScreenPopup = () => this.overlays.anyScreenView.hide();

  showJPushMessagePopup(options: PushMessageOptions): void {
    this.showAlert(options);
  }

  /** Tells why the start of Bluetooth advertising failed; where it hasn't, it shows nothing. */
  showBLEStateDialog(options: BleStateOptions): void {
    const popup = bleStatePopup(options);
    if (popup) {
      this.showWarnPopup(popup);
    }
  }

  /** The phone keeps its keys less safely than others do: shall it become a key all the same? */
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
