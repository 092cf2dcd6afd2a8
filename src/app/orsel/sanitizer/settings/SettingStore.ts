import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import {
  type AnswerOptions,
  ManagedSanitizerStore,
} from '@orsel/framework/manage/ManagedSanitizerStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { BleConstant as ble } from '../logic/BleConstant';
import { sanitizers } from '../logic/SanitizerLocalController';
import type { ReplyCode, SanitizerAnswer, SanitizerSuccess } from '../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../logic/SanitizerReturnCode';

const { DAN_JI, NEW_XIAN_KONG } = ble.DEVICE_ACCESSORY_TYPE;

/** Those whose screens are open, the topmost last. */
const openSettings = new Set<SettingStore>();

/** What the user reads of an order, also when they are elsewhere by then. */
interface OrderWords {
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
  protected readonly mayStay: boolean = false;
  /** Whether the cloud will do where Bluetooth is lost. */
  protected readonly worksFromAfar: boolean = true;
  /** The user hears it: that explains why nothing else works. */
  protected isLost = false;
  private lose: () => void = () => undefined;
  private readonly loss = new Promise<void>((resolve) => {
    this.lose = resolve;
  });

  override componentWillMount(): void {
    super.componentWillMount();
    openSettings.add(this);
    this.untilUnmount(() => openSettings.delete(this));
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (state) => {
      if (
        state !== ble.BIND_SUCCESS &&
        !(this.worksFromAfar && sanitizers().getAccessoryOnline())
      ) {
        this.onLost();
      }
    });
  }

  /** Nothing can be set any more, on whichever of these screens: the topmost tells it, and all close. */
  private onLost() {
    this.isLost = true;
    this.lose();
    const open = [...openSettings];
    if (this === open.at(-1)) {
      this.tellAndLeave(strings('common.bleDisconnectErrorMsg'), () => open[0]?.pageView.goBack());
    }
  }

  /** For what only some bases can do, and none for a sanitizer that is off. */
  @actionBound protected leaveWithoutBase({
    retCode,
    systemInfo: { systemState, accessory },
  }: SanitizerAnswer<typeof ble.CMD_GET_SYSTEM_INFO_ACK>): void {
    const isOff = systemState === ble.DEVICE_STATE.POWER_OFF;
    if (retCode === 0 && (isOff || accessory === DAN_JI || accessory === NEW_XIAN_KONG)) {
      this.pageView.goBack();
    }
  }

  /** As in the base class; a lost link ends the waiting, and says so by itself. */
  override ask<Of extends ReplyCode>(
    send: () => Operation<unknown>,
    code: Of,
    options?: AnswerOptions<SanitizerAnswer<Of>>,
  ): Promise<SanitizerAnswer<Of> | undefined> {
    const giveUp = this.isLost ? undefined : this.loss;
    const isRepeatable = this.worksFromAfar;
    return super.ask(send, code, { giveUp, isRepeatable, ...options });
  }

  /** What is set now. Where that can't be had there is nothing to change, and the user leaves. */
  protected async read<Of extends ReplyCode>(
    send: () => Operation<unknown>,
    code: Of,
    options?: AnswerOptions,
  ): Promise<SanitizerSuccess<Of> | undefined> {
    const answer = await this.ask(send, code, { isOptional: true, ...options });
    // Some answer with no more than a return code.
    if (answer?.retCode === SanitizerReturnCode.SUCCESS && Object.keys(answer).length > 1) {
      return answer as SanitizerSuccess<Of>;
    }
    if (!this.isLost) {
      this.tellAndLeave(strings('sanitizerAutoCleanSettingPage.getSettingErrorPopContent'));
    }
    return undefined;
  }

  /** Whether the sanitizer does as it is told, as long as the user waits for it. */
  async command(
    send: () => Operation<unknown>,
    code: ReplyCode,
    { name, done = 'done.saved', failure }: OrderWords,
    options?: AnswerOptions,
  ): Promise<boolean> {
    const answer = await this.ask(send, code, {
      silence: failure,
      done: (late) =>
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
    if (await this.command(send, code, { name, failure })) {
      this.pageView.showHUDMessage(strings('sanitizerAutoCleanSettingPage.settingSuccessMeg'));
      this.pageView.goBack();
    }
  }

  private tellAndLeave(content: string, leave?: () => void) {
    const headerTitle = strings('common.tipTxt');
    tellAndLeave(this.pageView, { headerTitle, content, cancelable: this.mayStay }, leave);
  }
}
