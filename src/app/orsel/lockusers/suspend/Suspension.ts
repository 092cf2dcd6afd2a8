import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import type { LockReading } from '@orsel/framework/lock/LiveLockData';
import {
  isOnItsWay,
  type Operated,
  type OperationState,
  operationState,
  ordered,
  takenBack,
} from '@orsel/framework/lock/operationState';
import { askLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { noteKeyUse } from '@orsel/framework/lock/reportKeyUse';
import type { Suspensions } from '@orsel/generallock/suspensionsOf';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';

/** A user or a key, with the account that has ordered the change under way. */
type Suspendable = Operated & Pick<LockUserRow, 'operatorId'>;

export interface SuspensionTexts {
  /** Asked before what can be done in each state. */
  readonly questions: Readonly<Record<OperationState, WarnPopupOptions>>;
  /** Asks for the password that Tolvin locks want to see. */
  readonly managementPassword: string;
  readonly takenBack: Readonly<Record<'resuming' | 'pausing', string>>;
  readonly orderOfOther: WarnPopupOptions;
}

interface SuspensionOptions<Row extends Suspendable> {
  readonly card: CardDeviceInfoModel;
  readonly reading: LockReading<Row>;
  readonly cloud: Suspensions;
  /** By it the cloud knows the user or the key. */
  readonly subjectOf: (row: Row) => string;
  /** Their name, and how they stand. */
  readonly describe: (row: Row) => string;
  readonly texts: SuspensionTexts;
  /** For the statistics: an `ACTION_KEY_FEATURE_…` of `USER_ACTION`. */
  readonly feature: number;
}

/** Switches a lock user or one of their keys off and on, and takes that back while the lock sleeps. */
export class Suspension<Row extends Suspendable> {
  constructor(
    private readonly store: BasePageStore,
    private readonly options: SuspensionOptions<Row>,
  ) {}

  /** False while there is nothing to do but to wait for the lock. */
  canChange(row: Row): boolean {
    return !isOnItsWay(row) || this.options.cloud.takeBack !== undefined;
  }

  @actionBound async change(): Promise<void> {
    const { reading, texts } = this.options;
    const row = reading.value;
    if (!row || !(await askWhether(this.store.pageView, texts.questions[operationState(row)]))) {
      return;
    }
    // Meanwhile the lock may have done what the question was about.
    if (!reading.value || operationState(reading.value) !== operationState(row)) {
      return;
    }
    await (isOnItsWay(row) ? this.takeBack(row) : this.order(row));
  }

  private async order(row: Row) {
    const { store } = this;
    const { card, reading, cloud, subjectOf, describe, texts, feature } = this.options;
    const isGeneral = card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General;
    const title = isGeneral
      ? strings('generalLockAddLockUserPage.userPasswordTip')
      : texts.managementPassword;
    const password = await askLockPassword(store, card, { title });
    if (password === undefined) {
      return;
    }
    const enable = operationState(row) === 'paused';
    const changed = ordered(row, enable);
    await store.order(cloud.order(enable, password, subjectOf(row)), {
      done: describe(changed),
      take: ({ operatorId }) => {
        reading.expect({ ...changed, operatorId: Number(operatorId) });
        noteKeyUse(card, feature);
      },
      // It may have arrived all the same.
      onFailure: reading.renew,
    });
  }

  private async takeBack(row: Row) {
    const { store } = this;
    const { reading, cloud, subjectOf, texts } = this.options;
    if (Number(row.operatorId) !== Number(Config.getInstance().getUserId())) {
      store.pageView.showWarnPopup(texts.orderOfOther);
    } else if (cloud.takeBack) {
      const done = texts.takenBack[operationState(row) === 'resuming' ? 'resuming' : 'pausing'];
      await store.order(cloud.takeBack(subjectOf(row)), {
        done,
        take: () => {
          store.pageView.showHUDMessage(done);
          reading.expect(takenBack(row));
          // The lock may just have been quicker.
          reading.renew();
        },
        onFailure: reading.renew,
      });
    }
  }
}
