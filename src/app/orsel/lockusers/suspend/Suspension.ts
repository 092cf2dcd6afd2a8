import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import type { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import {
  isOperationPending,
  type OperationFields,
  type OperationState,
  operationState,
  withCancelledOperation,
  withPendingOperation,
} from '@orsel/framework/lock/operationState';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { reportKeyUse } from '@orsel/framework/lock/reportKeyUse';
import type { Suspensions } from '@orsel/generallock/suspensionsOf';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';

/** A user or a key, with the account that has ordered the change under way. */
type Suspendable = OperationFields & Pick<LockUserRow, 'operatorId'>;

export interface SuspensionTexts {
  /** Asked before what can be done in each state. */
  readonly questions: Readonly<Record<OperationState, WarnPopupOptions>>;
  /** Asks for the password that Tolvin locks want to see. */
  readonly managementPassword: string;
  readonly cancelled: Readonly<Record<'resuming' | 'pausing', string>>;
  readonly requestedByOther: WarnPopupOptions;
}

interface SuspensionOptions<Row extends Suspendable> {
  readonly card: CardDeviceInfoModel;
  readonly liveData: LiveLockData<Row>;
  readonly cloud: Suspensions;
  /** By it the cloud knows the user or the key. */
  readonly idOf: (row: Row) => string;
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
    return !isOperationPending(row) || this.options.cloud.cancel !== undefined;
  }

  @actionBound async change(): Promise<void> {
    const { liveData, texts } = this.options;
    const row = liveData.value;
    if (!row || !(await confirm(this.store.pageView, texts.questions[operationState(row)]))) {
      return;
    }
    // Meanwhile the lock may have done what the question was about.
    if (!liveData.value || operationState(liveData.value) !== operationState(row)) {
      return;
    }
    await (isOperationPending(row) ? this.cancelChange(row) : this.requestChange(row));
  }

  private async requestChange(row: Row) {
    const { store } = this;
    const { card, liveData, cloud, idOf, describe, texts, feature } = this.options;
    const isGeneral = card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General;
    const title = isGeneral
      ? strings('generalLockAddLockUserPage.userPasswordTip')
      : texts.managementPassword;
    const password = await promptForLockPassword(store, card, { title });
    if (password === undefined) {
      return;
    }
    const enable = operationState(row) === 'paused';
    const changed = withPendingOperation(row, enable);
    await store.submitChange(cloud.setEnabled(enable, password, idOf(row)), {
      messageIfUserLeft: describe(changed),
      onSuccess: ({ operatorId }) => {
        liveData.setAcceptedValue({ ...changed, operatorId: Number(operatorId) });
        reportKeyUse(card, feature);
      },
      // It may have arrived all the same.
      onFailure: liveData.refreshSilently,
    });
  }

  private async cancelChange(row: Row) {
    const { store } = this;
    const { liveData, cloud, idOf, texts } = this.options;
    if (Number(row.operatorId) !== Number(Config.getInstance().getUserId())) {
      store.pageView.showWarnPopup(texts.requestedByOther);
    } else if (cloud.cancel) {
      const successMessage =
        texts.cancelled[operationState(row) === 'resuming' ? 'resuming' : 'pausing'];
      await store.submitChange(cloud.cancel(idOf(row)), {
        messageIfUserLeft: successMessage,
        onSuccess: () => {
          store.pageView.showHUDMessage(successMessage);
          liveData.setAcceptedValue(withCancelledOperation(row));
          // The lock may just have been quicker.
          liveData.refreshSilently();
        },
        onFailure: liveData.refreshSilently,
      });
    }
  }
}
