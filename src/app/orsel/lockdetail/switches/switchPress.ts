import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import type { FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { FeatureChange } from '@orsel/generallock/lockStatus';
import { strings } from '@orsel/i18n/strings';
import { Door, type LockState } from '../LockState';
import { type SwitchDefinition, switchDefinition } from './featureSwitches';

const { CLOSED, OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

export interface SwitchCommand {
  readonly change: FeatureChange;
  /** Only shown if the user has left the screen or stopped waiting. */
  readonly successMessage: string;
}

export interface SwitchConfirmation {
  readonly headerTitle: string;
  readonly content: string;
  /** If missing, the popup only informs the user. */
  readonly command?: SwitchCommand;
  /** If true, the screen shows a tip about the child lock after the command. */
  readonly enablesChildLock?: boolean;
}

export type SwitchPressResult = SwitchConfirmation | { readonly toast: string };

/**
 * Returns undefined if the press has no effect. `unavailableReason`: why the lock's status can't be loaded.
 */
export function resolveSwitchPress(
  item: FeatureButton,
  lock: LockState,
  unavailableReason?: string,
): SwitchPressResult | undefined {
  const definition = switchDefinition(item);
  const title = (definition && getLocalizedField(item, 'Desc')) ?? '';
  if (lock.door === Door.NOT_CLOSED) {
    return { toast: strings('lockDetailPage.lockFeaturesChangeErrorTitle2', { title }) };
  }
  if (lock.door === Door.UNLOCKED) {
    return { toast: strings('lockDetailPage.lockFeaturesChangeErrorTitle3', { title }) };
  }
  if (!definition || lock.isPlaceholder) {
    return definition && unavailableReason ? { toast: unavailableReason } : undefined;
  }
  const { field, textKeyPrefix } = definition;
  const state = lock[field];
  // The lock doesn't support this switch.
  if (state === undefined || !definition.texts[state]) {
    return { toast: strings('lockDetailPage.changeFeatureStatusErrorTitle', { title }) };
  }
  // Only the main bolt has no `textKeyPrefix`.
  return textKeyPrefix
    ? toggleConfirmation(field, textKeyPrefix, state, title)
    : mainLockConfirmation(state, title);
}

function toggleConfirmation(
  field: SwitchDefinition['field'],
  textKeyPrefix: NonNullable<SwitchDefinition['textKeyPrefix']>,
  state: number,
  title: string,
): SwitchConfirmation {
  // These texts fit all switches, although their keys name one of them.
  const enable = {
    change: { [field]: OPENED },
    successMessage: strings('lockDetailPage.lockFeaturesReverseLockingTitle', { title }),
  };
  const disable = {
    change: { [field]: CLOSED },
    successMessage: strings('lockDetailPage.lockFeaturesReverseLockingNotTitle', { title }),
  };
  switch (state) {
    case OPENED:
      return {
        headerTitle: strings(`lockDetailPage.${textKeyPrefix}CloseConfirmTitle`),
        content: strings(`lockDetailPage.${textKeyPrefix}CloseConfirmContent`),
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
        headerTitle: strings(`lockDetailPage.${textKeyPrefix}OpenConfirmTitle`),
        content: strings(`lockDetailPage.${textKeyPrefix}OpenConfirmContent`),
        command: enable,
        enablesChildLock: field === 'm_child',
      };
  }
}

/** The app can extend the main bolt, but not retract it. `OPENED` means "on", so the bolt is extended. */
function mainLockConfirmation(state: number, title: string): SwitchConfirmation | undefined {
  switch (state) {
    case CLOSED:
      return {
        headerTitle: strings('lockDetailPage.mainLockStatePopupTitle'),
        content: strings('lockDetailPage.mainLockStatePopupContent'),
        command: {
          change: { m_mainLock: OPENED },
          successMessage: strings('lockDetailPage.mainLockStateOpening', { title }),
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
