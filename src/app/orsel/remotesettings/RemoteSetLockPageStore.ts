import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { FeatureItem } from '@orsel/devices/profiles/FeaturesProfile';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { Setting } from '@orsel/framework/Setting';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { inChinese } from '@orsel/i18n/inChinese';
import { actionBound, reaction, when } from 'mobx';
import { changeConfirmation, isValidValue, settingName } from './remoteSetting';

/** A value as the lock has it, and as it is asked for. Between them lie up to two hours. */
type State = Record<'status' | 'tmpStatus', string>;
type States = ReadonlyMap<number | undefined, State>;

const { Code, RemoteSetOptMode } = featuresProfile.FEATURES_PROFILE;
const OFF = '0';
const ON = '1';

const isOn = (value: string) => value !== OFF;

export class RemoteSetLockPageStore extends BasePageStore {
  readonly name = 'RemoteSetLockPageStore';
  /** Those that the lock's model has. It has nothing yet that isn't switched. */
  readonly switches: readonly { readonly item: FeatureItem; readonly setting: Setting<boolean> }[];
  /** By `OptType`. */
  readonly states: LiveLockData<States>;

  private readonly items: readonly FeatureItem[];

  constructor(private readonly card: CardDeviceInfoModel) {
    super();
    this.states = new LiveLockData<States>(this, {
      card,
      fetch: () => this.read(),
      isPending: () => this.isAwaited,
    });
    const entry = card.featuresProfile?.find((feature) => feature.Code === Code.RemoteSet);
    this.items = entry?.Items ?? [];
    this.switches = this.items
      .filter(({ OptMode }) => OptMode === RemoteSetOptMode.Switch)
      .map((item) => ({ item, setting: this.createSetting(item) }));
  }

  private async read(): Operation<States> {
    const { data, failure } = await generalLocks().getRemoteSetParams(this.card);
    if (failure) {
      return { failure };
    }
    // Without a new value nothing is on its way.
    const states = data.map(
      ({ optType, status, tmpStatus }) =>
        [optType, { status, tmpStatus: tmpStatus ?? status }] as const,
    );
    return { data: new Map(states) };
  }

  override componentDidMount(): void {
    this.untilUnmount(reaction(() => this.states.value, this.update));
    this.states.load();
  }

  @actionBound private update(): void {
    for (const { item, setting } of this.switches) {
      const { status, tmpStatus } = this.stateOf(item);
      if (!setting.isPending && setting.value !== isOn(status)) {
        setting.setConfirmed(isOn(status));
      }
      // What somebody has asked for elsewhere, or was taken unheard, may still be on its way.
      if (this.isPending(item)) {
        setting.trackChange(isOn(tmpStatus), () => this.waitUntilApplied(item, tmpStatus));
      }
    }
  }

  private createSetting(item: FeatureItem) {
    return new Setting<boolean>(this, {
      validate: (on) => this.objectionTo(item, on ? ON : OFF),
      confirmWithUser: (on) => confirm(this.pageView, changeConfirmation(item, on)),
      change: (on) => this.change(item, on ? ON : OFF),
    });
  }

  private objectionTo(item: FeatureItem, value: string): string | undefined {
    // It takes one change at a time.
    if (this.isAwaited || this.switches.some(({ setting }) => setting.isPending)) {
      return '门锁还有未处理的任务，请稍后再试';
    }
    return isValidValue(item, value) ? undefined : '修改的值不正确';
  }

  /** The lock has still to make a change. */
  private get isAwaited(): boolean {
    return this.items.some((item) => this.isPending(item));
  }

  private isPending(item: FeatureItem): boolean {
    const { status, tmpStatus } = this.stateOf(item);
    return status !== tmpStatus;
  }

  /** A lock that was never asked for it has the model's own value. */
  private stateOf({ OptType, DefaultVal: usual = OFF }: FeatureItem): State {
    return this.states.value?.get(OptType) ?? { status: usual, tmpStatus: usual };
  }

  private async change(item: FeatureItem, setVal: string): Promise<boolean> {
    const { OptType: optType = 0 } = item;
    const order = generalLocks().remoteSetLockParams(this.card, { optType, setVal });
    let isAccepted = false;
    await this.request(order, {
      messageIfUserLeft: `${settingName(item)}（等待门锁处理中）`,
      onSuccess: () => {
        isAccepted = true;
        const { status } = this.stateOf(item);
        this.states.setAcceptedValue(
          new Map(this.states.value).set(optType, { status, tmpStatus: setVal }),
        );
        // The lock may have been quicker.
        this.states.refreshSilently();
      },
      onFailure: (failure) => {
        this.showError(failure);
        // It may have arrived all the same.
        this.states.refreshSilently();
      },
    });
    return isAccepted && this.waitUntilApplied(item, setVal);
  }

  private async waitUntilApplied(item: FeatureItem, value: string): Promise<boolean> {
    await when(() => !this.isPending(item));
    return this.stateOf(item).status === value;
  }

  private showError({ code }: BaseException) {
    if (code === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
      showPopupAndGoBack(this.pageView, {
        headerTitle: '提示',
        content: '门锁存在未处理的任务，请稍后再试',
        confirmBtnTxt: inChinese.confirm,
      });
    }
  }
}
