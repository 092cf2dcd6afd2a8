/*
 * Takes a language from the user's pick to the sanitizer's answer. `pick` only stores the choice,
 * `save` hands it to the `language` setting, and `change` sends the command and reports whether it
 * was accepted. `selected` combines the pick and the setting into the one value that the page
 * marks.
 */
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SettingStore } from '../SettingStore';

export class SanitizerLanguageSettingPageStore extends SettingStore {
  readonly name = 'SanitizerLanguageSettingPageStore';
  protected override readonly isErrorPopupCancelable = true;
  readonly language = new Setting<number>(this, { change: (code) => this.change(code) });
  /** The selected language that hasn't been saved yet. */
  @observable private accessor picked: number | undefined;

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    // Leaves the screen when the sanitizer reports that it is off. The state counts only in an
    // answer with return code 0.
    [ble.CMD_GET_SYSTEM_INFO_ACK]: ({ retCode, systemInfo }) => {
      if (retCode === 0 && systemInfo.systemState === ble.DEVICE_STATE.POWER_OFF) {
        this.pageView.goBack();
      }
    },
  };

  constructor(private readonly params: ParamsOf<'sanitizerLanguageSettingPage'>) {
    super();
    const { currentLanguageCode } = params;
    // Compared with undefined, so that a code of 0 counts as a language too.
    if (currentLanguageCode !== undefined) {
      this.language.setConfirmed(currentLanguageCode);
    }
  }

  get selected(): number | undefined {
    // An unsaved pick goes first: with a value of 2 and a pick of 5 this is 5. Once `save` clears
    // the pick, the setting decides.
    return this.picked ?? this.language.value;
  }

  @actionBound pick(code: number): void {
    this.picked = code;
  }

  /** Returns no promise, so that the button can be pressed again before the sanitizer answers. */
  @actionBound save(): void {
    const { selected, language } = this;
    if (selected === undefined) {
      return;
    }
    // There is nothing new to send. While the same language is still pending, another press stays
    // silent; otherwise the user gets a message with its name.
    if (selected === language.value) {
      if (!language.isPending) {
        this.pageView.showHUDMessage(
          strings('sanitizerLanguageSettingPage.setLanguageWarnMsg', {
            language: this.nameOf(selected),
          }),
        );
      }
      return;
    }
    // `request` shows the selected value until the sanitizer answers, so `picked` isn't needed any more.
    this.picked = undefined;
    language.request(selected);
  }

  /**
   * Falls back to an empty text if the list doesn't contain the code.
   */
  private nameOf(code: number): string {
    return this.params.languageList.find(({ Code }) => Code === code)?.Desc ?? '';
  }

  /**
   * Gives true only for an answer with return code 0. A missing answer and any other code both
   * count as a failure.
   */
  private async change(code: number): Promise<boolean> {
    const name = this.nameOf(code);
    const failure = strings('sanitizerLanguageSettingPage.setLanguageErrorPopContent');
    const answer = await this.sendCommand(
      () => sanitizers().setDeviceLanguage(code),
      ble.CMD_SET_DEVICE_LANGUAGE_ACK,
      {
        hasOwnIndicator: true,
        // Suppresses the toast after a timeout, because a popup reports the failure.
        isOptional: true,
        // The late answer may be missing, and the user then gets the text for a failure, as with a
        // return code other than 0.
        messageIfUserLeft: (lateAnswer) =>
          lateAnswer?.retCode === 0
            ? strings('done.saved', { name })
            : strings('done.about', { name, end: failure }),
      },
    );
    if (answer?.retCode === 0) {
      this.pageView.showHUDMessage(strings('sanitizerLanguageSettingPage.getLanguageSuccessMsg'));
      return true;
    }
    // After a disconnect this shows no popup, but the result is still false, so the setting learns
    // that the change failed.
    if (!this.isDisconnected) {
      this.pageView.showTip(failure);
    }
    return false;
  }
}
