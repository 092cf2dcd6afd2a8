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

/**
 * `status`: the lock's current value. `tmpStatus`: the requested value. They are equal if no change is
 * pending.
 */
type State = Record<'status' | 'tmpStatus', string>;
type States = ReadonlyMap<number | undefined, State>;

const { Code, RemoteSetOptMode } = featuresProfile.FEATURES_PROFILE;
const OFF = '0';
const ON = '1';

const isOn = (value: string) => value !== OFF;

export class RemoteSetLockPageStore extends BasePageStore {
  readonly name = 'RemoteSetLockPageStore';
  readonly switches: readonly { readonly item: FeatureItem; readonly setting: Setting<boolean> }[];
  /** The values of each setting, by `OptType`. */
  readonly states: LiveLockData<States>;

  private readonly items: readonly FeatureItem[];

  constructor(private readonly card: CardDeviceInfoModel) {
    super();
    this.states = new LiveLockData<States>(this, {
      card,
      fetch: () => this.fetchStates(),
      isPending: () => this.hasPendingChange,
    });
    const entry = card.featuresProfile?.find((feature) => feature.Code === Code.RemoteSet);
    this.items = entry?.Items ?? [];
    this.switches = this.items
      .filter(({ OptMode }) => OptMode === RemoteSetOptMode.Switch)
      .map((item) => ({ item, setting: this.createSetting(item) }));
  }

  private async fetchStates(): Operation<States> {
    const { data, failure } = await generalLocks().getRemoteSetParams(this.card);
    if (failure) {
      return { failure };
    }
    // Without `tmpStatus` no change is pending.
    const states = data.map(
      ({ optType, status, tmpStatus }) =>
        [optType, { status, tmpStatus: tmpStatus ?? status }] as const,
    );
    return { data: new Map(states) };
  }

  override componentDidMount(): void {
    this.addCleanup(reaction(() => this.states.value, this.updateSwitches));
    this.states.load();
  }

  @actionBound private updateSwitches(): void {
    for (const { item, setting } of this.switches) {
      const { status, tmpStatus } = this.stateOf(item);
      if (!setting.isPending && setting.value !== isOn(status)) {
        setting.setConfirmed(isOn(status));
      }
      // Also shows pending changes of other users, and changes whose response was lost.
      if (this.isPending(item)) {
        setting.trackChange(isOn(tmpStatus), () => this.waitForResult(item, tmpStatus));
      }
    }
  }

  private createSetting(item: FeatureItem) {
    return new Setting<boolean>(this, {
      validate: (on) => this.getValidationError(item, on ? ON : OFF),
      confirmWithUser: (on) => confirm(this.pageView, changeConfirmation(item, on)),
      change: (on) => this.change(item, on ? ON : OFF),
    });
  }

  private getValidationError(item: FeatureItem, value: string): string | undefined {
    // The lock accepts only one change at a time.
    if (this.hasPendingChange || this.switches.some(({ setting }) => setting.isPending)) {
      return '门锁还有未处理的任务，请稍后再试';
    }
    return isValidValue(item, value) ? undefined : '修改的值不正确';
  }

  private get hasPendingChange(): boolean {
    return this.items.some((item) => this.isPending(item));
  }

  private isPending(item: FeatureItem): boolean {
    const { status, tmpStatus } = this.stateOf(item);
    return status !== tmpStatus;
  }

  /** Falls back to the model's default value if the setting was never changed. */
  private stateOf({ OptType, DefaultVal: defaultValue = OFF }: FeatureItem): State {
    return this.states.value?.get(OptType) ?? { status: defaultValue, tmpStatus: defaultValue };
  }

  private async change(item: FeatureItem, setVal: string): Promise<boolean> {
    const { OptType: optType = 0 } = item;
    const request = generalLocks().remoteSetLockParams(this.card, { optType, setVal });
    let isAccepted = false;
    await this.request(request, {
      messageIfUserLeft: `${settingName(item)}（等待门锁处理中）`,
      onSuccess: () => {
        isAccepted = true;
        const { status } = this.stateOf(item);
        this.states.setAcceptedValue(
          new Map(this.states.value).set(optType, { status, tmpStatus: setVal }),
        );
        // The lock may already have applied the change.
        this.states.refreshSilently();
      },
      onFailure: (failure) => {
        this.closeScreenIfTaskIsPending(failure);
        // The change may have been accepted even though the request failed.
        this.states.refreshSilently();
      },
    });
    return isAccepted && this.waitForResult(item, setVal);
  }

  /** Resolves to false if the lock hasn't applied the value, e.g. because the change has expired. */
  private async waitForResult(item: FeatureItem, value: string): Promise<boolean> {
    await when(() => !this.isPending(item));
    return this.stateOf(item).status === value;
  }

  /** The error code means that the lock already has a pending task. */
  private closeScreenIfTaskIsPending({ code }: BaseException) {
    if (code === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
      showPopupAndGoBack(this.pageView, {
        headerTitle: '提示',
        content: '门锁存在未处理的任务，请稍后再试',
        confirmBtnTxt: inChinese.confirm,
      });
    }
  }
}
