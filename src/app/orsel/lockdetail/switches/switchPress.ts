import { localised } from '@orsel/devices/profiles/getLocalizedField';
import type { FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { FeatureChange } from '@orsel/generallock/lockStatus';
import { strings } from '@orsel/i18n/strings';
import { Door, type LockState } from '../LockState';
import { type FeatureSwitch, featureSwitch } from './featureSwitches';

const { CLOSED, OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

export interface SwitchOrder {
  readonly change: FeatureChange;
  /** What the lock does once it has the order. */
  readonly done: string;
}

export interface SwitchQuestion {
  readonly headerTitle: string;
  readonly content: string;
  /** For the lock, once the user has agreed; without it there is nothing to agree to. */
  readonly order?: SwitchOrder;
  /** From then on the door opens from the inside only by hand. */
  readonly closesChildLock?: boolean;
}

/** What comes of a press on a switch: the user is told why not, or asked before the lock is. */
export type SwitchStep = SwitchQuestion | { readonly toast: string };

/**
 * Nothing comes of some presses. An offline lock may be asked: it does it when it is back. `whyUnheard`: why the
 * state of an awaited lock can't be had.
 */
export function switchStep(
  item: FeatureButton,
  lock: LockState,
  whyUnheard?: string,
): SwitchStep | undefined {
  const known = featureSwitch(item);
  const title = (known && localised(item, 'Desc')) ?? '';
  if (lock.door === Door.NOT_CLOSED) {
    return { toast: strings('lockDetailPage.lockFeaturesChangeErrorTitle2', { title }) };
  }
  if (lock.door === Door.UNLOCKED) {
    return { toast: strings('lockDetailPage.lockFeaturesChangeErrorTitle3', { title }) };
  }
  if (!known || lock.isAwaited) {
    return known && whyUnheard ? { toast: whyUnheard } : undefined;
  }
  const { field, question } = known;
  const state = lock[field];
  if (state === undefined || !known.texts[state]) {
    return { toast: strings('lockDetailPage.changeFeatureStatusErrorTitle', { title }) };
  }
  return question ? twoWayStep(field, question, state, title) : mainBoltStep(state, title);
}

function twoWayStep(
  field: FeatureSwitch['field'],
  question: NonNullable<FeatureSwitch['question']>,
  state: number,
  title: string,
): SwitchQuestion {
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
        order: disable,
      };
    case OPENING:
      return {
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.changeFeatureStatusToCloseTitle', { title }),
        order: disable,
      };
    case CLOSING:
      return {
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.changeFeatureStatusToOpenTitle', { title }),
        order: enable,
      };
    default:
      return {
        headerTitle: strings(`lockDetailPage.${question}OpenConfirmTitle`),
        content: strings(`lockDetailPage.${question}OpenConfirmContent`),
        order: enable,
        closesChildLock: field === 'm_child',
      };
  }
}

/** The app can put the bolt out, but not draw it back. */
function mainBoltStep(state: number, title: string): SwitchQuestion | undefined {
  switch (state) {
    case CLOSED:
      return {
        headerTitle: strings('lockDetailPage.mainLockStatePopupTitle'),
        content: strings('lockDetailPage.mainLockStatePopupContent'),
        order: {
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
