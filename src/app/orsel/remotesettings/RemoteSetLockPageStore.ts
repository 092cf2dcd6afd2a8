import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { FeatureItem } from '@orsel/devices/profiles/FeaturesProfile';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { LockReading } from '@orsel/framework/lock/LiveLockData';
import { Setting } from '@orsel/framework/Setting';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { inChinese } from '@orsel/i18n/inChinese';
import { actionBound, reaction, when } from 'mobx';
import { isAllowed, nameOf, questionAbout } from './remoteSetting';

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
  readonly states: LockReading<States>;

  private readonly items: readonly FeatureItem[];

  constructor(private readonly card: CardDeviceInfoModel) {
    super();
    this.states = new LockReading<States>(this, {
      card,
      ask: () => this.read(),
      isAwaited: () => this.isAwaited,
    });
    const entry = card.featuresProfile?.find((feature) => feature.Code === Code.RemoteSet);
    this.items = entry?.Items ?? [];
    this.switches = this.items
      .filter(({ OptMode }) => OptMode === RemoteSetOptMode.Switch)
      .map((item) => ({ item, setting: this.settingOf(item) }));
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
        setting.confirm(isOn(status));
      }
      // What somebody has asked for elsewhere, or was taken unheard, may still be on its way.
      if (this.isOnItsWay(item)) {
        setting.follow(isOn(tmpStatus), () => this.isTaken(item, tmpStatus));
      }
    }
  }

  private settingOf(item: FeatureItem) {
    return new Setting<boolean>(this, {
      objection: (on) => this.objectionTo(item, on ? ON : OFF),
      question: (on) => askWhether(this.pageView, questionAbout(item, on)),
      change: (on) => this.change(item, on ? ON : OFF),
    });
  }

  private objectionTo(item: FeatureItem, value: string): string | undefined {
    // It takes one change at a time.
    if (this.isAwaited || this.switches.some(({ setting }) => setting.isPending)) {
      return '门锁还有未处理的任务，请稍后再试';
    }
    return isAllowed(item, value) ? undefined : '修改的值不正确';
  }

  /** The lock has still to make a change. */
  private get isAwaited(): boolean {
    return this.items.some((item) => this.isOnItsWay(item));
  }

  private isOnItsWay(item: FeatureItem): boolean {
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
      done: `${nameOf(item)}（等待门锁处理中）`,
      take: () => {
        isAccepted = true;
        const { status } = this.stateOf(item);
        this.states.expect(new Map(this.states.value).set(optType, { status, tmpStatus: setVal }));
        // The lock may have been quicker.
        this.states.renew();
      },
      onFailure: (failure) => {
        this.onRefusal(failure);
        // It may have arrived all the same.
        this.states.renew();
      },
    });
    return isAccepted && this.isTaken(item, setVal);
  }

  private async isTaken(item: FeatureItem, value: string): Promise<boolean> {
    await when(() => !this.isOnItsWay(item));
    return this.stateOf(item).status === value;
  }

  private onRefusal({ code }: BaseException) {
    if (code === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
      tellAndLeave(this.pageView, {
        headerTitle: '提示',
        content: '门锁存在未处理的任务，请稍后再试',
        confirmBtnTxt: inChinese.confirm,
      });
    }
  }
}
