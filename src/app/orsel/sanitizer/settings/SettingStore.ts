import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import {
  ManagedSanitizerStore,
  type SanitizerCommandOptions,
} from '@orsel/framework/manage/ManagedSanitizerStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { BleConstant as ble } from '../logic/BleConstant';
import { sanitizers } from '../logic/SanitizerLocalController';
import type {
  AnswerCode,
  SanitizerAnswerData,
  SanitizerSuccessData,
} from '../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../logic/SanitizerReturnCode';

const { DAN_JI, NEW_XIAN_KONG } = ble.DEVICE_ACCESSORY_TYPE;

/** The stores of all open settings screens. The last one is on top. */
const mountedStores = new Set<SettingStore>();

interface CommandTexts {
  /** The changed setting or task, as shown to the user. */
  readonly name: string;
  readonly done?: 'done.saved' | 'done.deleted';
  readonly failure: string;
}

const isSuccess = (answer: { readonly retCode: number } | undefined) =>
  answer?.retCode === SanitizerReturnCode.SUCCESS;

/** Base class for stores that change the settings of a connected sanitizer. */
export abstract class SettingStore extends ManagedSanitizerStore {
  /** True if the user can close the error popups with the back key and stay on this screen. */
  protected readonly isErrorPopupCancelable: boolean = false;
  /** True if the cloud can replace a lost Bluetooth connection. */
  protected readonly worksOverCloud: boolean = true;
  /** True after the connection was lost. A popup then reports the failure. */
  protected isDisconnected = false;
  private resolveDisconnected: () => void = () => undefined;
  private readonly disconnected = new Promise<void>((resolve) => {
    this.resolveDisconnected = resolve;
  });

  override componentWillMount(): void {
    super.componentWillMount();
    mountedStores.add(this);
    this.addCleanup(() => mountedStores.delete(this));
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (state) => {
      if (
        state !== ble.BIND_SUCCESS &&
        !(this.worksOverCloud && sanitizers().getAccessoryOnline())
      ) {
        this.onDisconnected();
      }
    });
  }

  /** Called for each open settings screen. Only the topmost one shows the popup. */
  private onDisconnected() {
    this.isDisconnected = true;
    this.resolveDisconnected();
    const openStores = [...mountedStores];
    if (this === openStores.at(-1)) {
      this.showErrorAndGoBack(strings('common.bleDisconnectErrorMsg'), () =>
        // Going back from the lowest screen also closes those above it.
        openStores[0]?.pageView.goBack(),
      );
    }
  }

  /**
   * Closes the screen when the sanitizer is turned off, taken off its accessory (`DAN_JI`), or mounted on a
   * car controller without these settings (`NEW_XIAN_KONG`).
   */
  @actionBound protected leaveIfSettingsUnavailable({
    retCode,
    systemInfo: { systemState, accessory },
  }: SanitizerAnswerData<typeof ble.CMD_GET_SYSTEM_INFO_ACK>): void {
    const isOff = systemState === ble.DEVICE_STATE.POWER_OFF;
    if (retCode === 0 && (isOff || accessory === DAN_JI || accessory === NEW_XIAN_KONG)) {
      this.pageView.goBack();
    }
  }

  /** Also stops waiting when the connection is lost. `onDisconnected` then shows the error. */
  override sendCommand<Code extends AnswerCode>(
    send: () => Operation<unknown>,
    answerCode: Code,
    options?: SanitizerCommandOptions<SanitizerAnswerData<Code>>,
  ): Promise<SanitizerAnswerData<Code> | undefined> {
    // After a disconnection, `disconnected` is already resolved and would cancel the command immediately.
    const cancelWhen = this.isDisconnected ? undefined : this.disconnected;
    // Allows the base class to send the command again through the cloud if Bluetooth fails.
    const isIdempotent = this.worksOverCloud;
    return super.sendCommand(send, answerCode, {
      cancelWhen,
      isIdempotent,
      ...options,
    });
  }

  /** Returns the current value. If that fails, shows an error and closes the screen. */
  protected async readSetting<Code extends AnswerCode>(
    send: () => Operation<unknown>,
    answerCode: Code,
    options?: SanitizerCommandOptions,
  ): Promise<SanitizerSuccessData<Code> | undefined> {
    // `isOptional` suppresses the toast after a timeout, because a popup reports the failure.
    const answer = await this.sendCommand(send, answerCode, { isOptional: true, ...options });
    // Some sanitizers answer with a return code but no value. That counts as a failure.
    if (answer?.retCode === SanitizerReturnCode.SUCCESS && Object.keys(answer).length > 1) {
      return answer as SanitizerSuccessData<Code>;
    }
    if (!this.isDisconnected) {
      this.showErrorAndGoBack(strings('sanitizerAutoCleanSettingPage.getSettingErrorPopContent'));
    }
    return undefined;
  }

  /** Sends a change. Resolves to true if the sanitizer accepts it before the user stops waiting. */
  async applySetting(
    send: () => Operation<unknown>,
    answerCode: AnswerCode,
    { name, done = 'done.saved', failure }: CommandTexts,
    options?: SanitizerCommandOptions,
  ): Promise<boolean> {
    const answer = await this.sendCommand(send, answerCode, {
      timeoutMessage: failure,
      messageIfUserLeft: (lateAnswer) =>
        isSuccess(lateAnswer)
          ? strings(done, { name })
          : strings('done.about', { name, end: failure }),
      ...options,
    });
    if (answer && !isSuccess(answer)) {
      this.pageView.showHUDMessage(failure);
    }
    return isSuccess(answer);
  }

  /** Sends all changes on the screen, and closes it if the sanitizer accepts them. */
  protected async submit(
    name: string,
    send: () => Operation<unknown>,
    answerCode: AnswerCode,
  ): Promise<void> {
    const failure = strings('sanitizerAutoCleanSettingPage.settingFailedMeg');
    if (await this.applySetting(send, answerCode, { name, failure })) {
      this.pageView.showHUDMessage(strings('sanitizerAutoCleanSettingPage.settingSuccessMeg'));
      this.pageView.goBack();
    }
  }

  private showErrorAndGoBack(content: string, leave?: () => void) {
    const headerTitle = strings('common.tipTxt');
    showPopupAndGoBack(
      this.pageView,
      { headerTitle, content, cancelable: this.isErrorPopupCancelable },
      leave,
    );
  }
}
