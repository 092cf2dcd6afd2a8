import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import type { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { recordPhoneKeyUse } from '@orsel/framework/lock/recordPhoneKeyUse';
import {
  isOperationPending,
  type OperationFields,
  type SuspensionState,
  suspensionState,
  withCancelledOperation,
  withPendingOperation,
} from '@orsel/framework/lock/suspensionState';
import type { SuspensionCommands } from '@orsel/generallock/getSuspensionCommands';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';

/** A lock user or one of their keys. */
type Suspendable = OperationFields & Pick<LockUserRow, 'operatorId'>;

export interface SuspensionTexts {
  /** Keyed by the state before the change. */
  readonly confirmations: Readonly<Record<SuspensionState, WarnPopupOptions>>;
  /** Title of the password prompt for Tolvin locks. */
  readonly passwordPromptTitle: string;
  readonly cancelled: Readonly<Record<'resuming' | 'pausing', string>>;
  readonly requestedByOtherUser: WarnPopupOptions;
}

interface SuspensionOptions<Row extends Suspendable> {
  readonly card: CardDeviceInfoModel;
  readonly liveData: LiveLockData<Row>;
  readonly cloud: SuspensionCommands;
  /** Returns the name or serial number by which the cloud identifies the user or key. */
  readonly idOf: (row: Row) => string;
  /** Describes the user or key by name and state, for messages. */
  readonly describe: (row: Row) => string;
  readonly texts: SuspensionTexts;
  /** For the usage statistics of the phone's key: one of the `ACTION_KEY_FEATURE_…` constants. */
  readonly feature: number;
}

/**
 * Suspends or resumes a lock user or one of their keys. Can also cancel a change that the lock hasn't applied
 * yet.
 */
export class Suspension<Row extends Suspendable> {
  constructor(
    private readonly store: BasePageStore,
    private readonly options: SuspensionOptions<Row>,
  ) {}

  canToggle(row: Row): boolean {
    return !isOperationPending(row) || this.options.cloud.cancel !== undefined;
  }

  @actionBound async toggle(): Promise<void> {
    const { liveData, texts } = this.options;
    const row = liveData.value;
    if (!row || !(await confirm(this.store.pageView, texts.confirmations[suspensionState(row)]))) {
      return;
    }
    // The lock may have changed the state while the popup was open.
    if (!liveData.value || suspensionState(liveData.value) !== suspensionState(row)) {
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
      : texts.passwordPromptTitle;
    const password = await promptForLockPassword(store, card, { title });
    if (password === undefined) {
      return;
    }
    const enable = suspensionState(row) === 'paused';
    const changed = withPendingOperation(row, enable);
    await store.submitChange(cloud.setEnabled(enable, password, idOf(row)), {
      messageIfUserLeft: describe(changed),
      onSuccess: ({ operatorId }) => {
        liveData.setAcceptedValue({ ...changed, operatorId: Number(operatorId) });
        recordPhoneKeyUse(card, feature);
      },
      // The cloud may have accepted the request even if its response was lost.
      onFailure: liveData.refreshSilently,
    });
  }

  private async cancelChange(row: Row) {
    const { store } = this;
    const { liveData, cloud, idOf, texts } = this.options;
    if (Number(row.operatorId) !== Number(Config.getInstance().getUserId())) {
      store.pageView.showWarnPopup(texts.requestedByOtherUser);
    } else if (cloud.cancel) {
      const successMessage =
        texts.cancelled[suspensionState(row) === 'resuming' ? 'resuming' : 'pausing'];
      await store.submitChange(cloud.cancel(idOf(row)), {
        messageIfUserLeft: successMessage,
        onSuccess: () => {
          store.pageView.showHUDMessage(successMessage);
          liveData.setAcceptedValue(withCancelledOperation(row));
          // The lock may have applied the change before it was cancelled.
          liveData.refreshSilently();
        },
        onFailure: liveData.refreshSilently,
      });
    }
  }
}
