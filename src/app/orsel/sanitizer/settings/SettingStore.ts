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
  ReplyCode,
  SanitizerReplyData,
  SanitizerSuccessData,
} from '../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../logic/SanitizerReturnCode';

const { DAN_JI, NEW_XIAN_KONG } = ble.DEVICE_ACCESSORY_TYPE;

/** Those whose screens are open, the topmost last. */
const openSettings = new Set<SettingStore>();

/** What the user reads of an order, also when they are elsewhere by then. */
interface CommandTexts {
  /** Of what is set. */
  readonly name: string;
  readonly done?: 'done.saved' | 'done.deleted';
  readonly failure: string;
}

const isSuccess = (answer: { readonly retCode: number } | undefined) =>
  answer?.retCode === SanitizerReturnCode.SUCCESS;

/** Base of the stores on whose screens something is set on a sanitizer. All of them use the open link. */
export abstract class SettingStore extends ManagedSanitizerStore {
  /** Whether the back key closes the pop-ups after which nothing can be set here any more. */
  protected readonly isPopupCancelable: boolean = false;
  /** Whether the cloud will do where Bluetooth is lost. */
  protected readonly worksOverCloud: boolean = true;
  /** The user hears it: that explains why nothing else works. */
  protected isDisconnected = false;
  private resolveDisconnected: () => void = () => undefined;
  private readonly disconnected = new Promise<void>((resolve) => {
    this.resolveDisconnected = resolve;
  });

  override componentWillMount(): void {
    super.componentWillMount();
    openSettings.add(this);
    this.untilUnmount(() => openSettings.delete(this));
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (state) => {
      if (
        state !== ble.BIND_SUCCESS &&
        !(this.worksOverCloud && sanitizers().getAccessoryOnline())
      ) {
        this.onDisconnected();
      }
    });
  }

  /** Nothing can be set any more, on whichever of these screens: the topmost tells it, and all close. */
  private onDisconnected() {
    this.isDisconnected = true;
    this.resolveDisconnected();
    const open = [...openSettings];
    if (this === open.at(-1)) {
      this.tellAndLeave(strings('common.bleDisconnectErrorMsg'), () => open[0]?.pageView.goBack());
    }
  }

  /** For what only some bases can do, and none for a sanitizer that is off. */
  @actionBound protected leaveIfUnsupported({
    retCode,
    systemInfo: { systemState, accessory },
  }: SanitizerReplyData<typeof ble.CMD_GET_SYSTEM_INFO_ACK>): void {
    const isOff = systemState === ble.DEVICE_STATE.POWER_OFF;
    if (retCode === 0 && (isOff || accessory === DAN_JI || accessory === NEW_XIAN_KONG)) {
      this.pageView.goBack();
    }
  }

  /** As in the base class; a lost link ends the waiting, and says so by itself. */
  override sendCommand<Of extends ReplyCode>(
    send: () => Operation<unknown>,
    code: Of,
    options?: SanitizerCommandOptions<SanitizerReplyData<Of>>,
  ): Promise<SanitizerReplyData<Of> | undefined> {
    const cancelWhen = this.isDisconnected ? undefined : this.disconnected;
    const isIdempotent = this.worksOverCloud;
    return super.sendCommand(send, code, {
      cancelWhen,
      isIdempotent,
      ...options,
    });
  }

  /** What is set now. Where that can't be had there is nothing to change, and the user leaves. */
  protected async readSetting<Of extends ReplyCode>(
    send: () => Operation<unknown>,
    code: Of,
    options?: SanitizerCommandOptions,
  ): Promise<SanitizerSuccessData<Of> | undefined> {
    const answer = await this.sendCommand(send, code, { isOptional: true, ...options });
    // Some answer with no more than a return code.
    if (answer?.retCode === SanitizerReturnCode.SUCCESS && Object.keys(answer).length > 1) {
      return answer as SanitizerSuccessData<Of>;
    }
    if (!this.isDisconnected) {
      this.tellAndLeave(strings('sanitizerAutoCleanSettingPage.getSettingErrorPopContent'));
    }
    return undefined;
  }

  /** Whether the sanitizer does as it is told, as long as the user waits for it. */
  async applySetting(
    send: () => Operation<unknown>,
    code: ReplyCode,
    { name, done = 'done.saved', failure }: CommandTexts,
    options?: SanitizerCommandOptions,
  ): Promise<boolean> {
    const answer = await this.sendCommand(send, code, {
      timeoutMessage: failure,
      messageIfUserLeft: (late) =>
        isSuccess(late) ? strings(done, { name }) : strings('done.about', { name, end: failure }),
      ...options,
    });
    if (answer && !isSuccess(answer)) {
      this.pageView.showHUDMessage(failure);
    }
    return isSuccess(answer);
  }

  /** Sends all that was set on the screen, which closes when the sanitizer has taken it. */
  protected async submit(
    name: string,
    send: () => Operation<unknown>,
    code: ReplyCode,
  ): Promise<void> {
    const failure = strings('sanitizerAutoCleanSettingPage.settingFailedMeg');
    if (await this.applySetting(send, code, { name, failure })) {
      this.pageView.showHUDMessage(strings('sanitizerAutoCleanSettingPage.settingSuccessMeg'));
      this.pageView.goBack();
    }
  }

  private tellAndLeave(content: string, leave?: () => void) {
    const headerTitle = strings('common.tipTxt');
    showPopupAndGoBack(
      this.pageView,
      { headerTitle, content, cancelable: this.isPopupCancelable },
      leave,
    );
  }
}
