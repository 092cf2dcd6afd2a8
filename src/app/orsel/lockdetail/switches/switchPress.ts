import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import type { FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { FeatureChange } from '@orsel/generallock/lockStatus';
import { strings } from '@orsel/i18n/strings';
import { Door, type LockState } from '../LockState';
import { type FeatureSwitch, featureSwitch } from './featureSwitches';

const { CLOSED, OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

export interface SwitchCommand {
  readonly change: FeatureChange;
  /** What the lock does once it has the order. */
  readonly done: string;
}

export interface SwitchConfirmation {
  readonly headerTitle: string;
  readonly content: string;
  /** For the lock, once the user has agreed; without it there is nothing to agree to. */
  readonly command?: SwitchCommand;
  /** From then on the door opens from the inside only by hand. */
  readonly enablesChildLock?: boolean;
}

/** What comes of a press on a switch: the user is told why not, or asked before the lock is. */
export type SwitchPressResult = SwitchConfirmation | { readonly toast: string };

/**
 * Nothing comes of some presses. An offline lock may be asked: it does it when it is back. `whyUnheard`: why the
 * state of an awaited lock can't be had.
 */
export function resolveSwitchPress(
  item: FeatureButton,
  lock: LockState,
  unavailableReason?: string,
): SwitchPressResult | undefined {
  const known = featureSwitch(item);
  const title = (known && getLocalizedField(item, 'Desc')) ?? '';
  if (lock.door === Door.NOT_CLOSED) {
    return { toast: strings('lockDetailPage.lockFeaturesChangeErrorTitle2', { title }) };
  }
  if (lock.door === Door.UNLOCKED) {
    return { toast: strings('lockDetailPage.lockFeaturesChangeErrorTitle3', { title }) };
  }
  if (!known || lock.isPlaceholder) {
    return known && unavailableReason ? { toast: unavailableReason } : undefined;
  }
  const { field, question } = known;
  const state = lock[field];
  if (state === undefined || !known.texts[state]) {
    return { toast: strings('lockDetailPage.changeFeatureStatusErrorTitle', { title }) };
  }
  return question
    ? toggleConfirmation(field, question, state, title)
    : mainLockConfirmation(state, title);
}

function toggleConfirmation(
  field: FeatureSwitch['field'],
  question: NonNullable<FeatureSwitch['question']>,
  state: number,
  title: string,
): SwitchConfirmation {
  const enable = {
    change: { [field]: OPENED },
    done: strings('lockDetailPage.lockFeaturesReverseLockingTitle', { title }),
  };
  const disable = {
    change: { [field]: CLOSED },
    done: strings('lockDetailPage.lockFeaturesReverseLockingNotTitle', { title }),
  };
  switch (state) {
    case OPENED:
      return {
        headerTitle: strings(`lockDetailPage.${question}CloseConfirmTitle`),
        content: strings(`lockDetailPage.${question}CloseConfirmContent`),
        command: disable,
      };
    case OPENING:
      return {
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.changeFeatureStatusToCloseTitle', { title }),
        command: disable,
      };
    case CLOSING:
      return {
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.changeFeatureStatusToOpenTitle', { title }),
        command: enable,
      };
    default:
      return {
        headerTitle: strings(`lockDetailPage.${question}OpenConfirmTitle`),
        content: strings(`lockDetailPage.${question}OpenConfirmContent`),
        command: enable,
        enablesChildLock: field === 'm_child',
      };
  }
}

/** The app can put the bolt out, but not draw it back. */
function mainLockConfirmation(state: number, title: string): SwitchConfirmation | undefined {
  switch (state) {
    case CLOSED:
      return {
        headerTitle: strings('lockDetailPage.mainLockStatePopupTitle'),
        content: strings('lockDetailPage.mainLockStatePopupContent'),
        command: {
          change: { m_mainLock: OPENED },
          done: strings('lockDetailPage.mainLockStateOpening', { title }),
        },
      };
    case OPENING:
      return {
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.mainLockStateOpeningTip', { title }),
      };
    default:
      return undefined;
  }
}
