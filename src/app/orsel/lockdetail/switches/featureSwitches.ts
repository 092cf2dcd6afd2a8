import type { FeatureName } from '@orsel/generallock/types';
import type { StringKey } from '@orsel/i18n/strings';

/** These texts contain the switch's name as `{{title}}`. */
export type SwitchTextKey = Extract<
  StringKey,
  | `lockDetailPage.lockFeatures${'Reverse' | 'Alarm' | 'Child' | 'Care'}${string}`
  | `lockDetailPage.mainLockState${'Open' | 'Clos'}${string}`
>;

/** Indexed by `ENUM_STATUS`: off, on, switching on, switching off. */
type TextsByState = readonly [off: SwitchTextKey, on: SwitchTextKey, SwitchTextKey, SwitchTextKey];

export interface SwitchDefinition {
  /** Field in the lock's state. */
  readonly field: FeatureName;
  readonly texts: TextsByState;
  /** For rows with at most two switches. */
  readonly longTexts?: TextsByState;
  /** Prefix of the text keys for the confirmation popup. */
  readonly textKeyPrefix?: 'electronicLock' | 'armedLock' | 'childLock' | 'careLock';
}

/** While the switch is being turned on or off, its text already shows the new state. */
const textsWithoutTransition = (off: SwitchTextKey, on: SwitchTextKey): TextsByState => [
  off,
  on,
  on,
  off,
];

const switches: Readonly<Record<string, SwitchDefinition>> = {
  ElectronicReverseLock: {
    field: 'm_lock',
    textKeyPrefix: 'electronicLock',
    texts: textsWithoutTransition(
      'lockDetailPage.lockFeaturesReverseLockedNotTitle',
      'lockDetailPage.lockFeaturesReverseLockedTitle',
    ),
    longTexts: [
      'lockDetailPage.lockFeaturesReverseLockedNotTitle',
      'lockDetailPage.lockFeaturesReverseLockedTitle',
      'lockDetailPage.lockFeaturesReverseLockingTitle',
      'lockDetailPage.lockFeaturesReverseLockingNotTitle',
    ],
  },
  SystemArmed: {
    field: 'm_arm',
    textKeyPrefix: 'armedLock',
    texts: textsWithoutTransition(
      'lockDetailPage.lockFeaturesAlarmEnabledNotTitle',
      'lockDetailPage.lockFeaturesAlarmEnabledTitle',
    ),
  },
  ChildLock: {
    field: 'm_child',
    textKeyPrefix: 'childLock',
    texts: textsWithoutTransition(
      'lockDetailPage.lockFeaturesChildLockEnabledNotTitle',
      'lockDetailPage.lockFeaturesChildLockEnabledTitle',
    ),
  },
  OneKeyCare: {
    field: 'm_care',
    textKeyPrefix: 'careLock',
    texts: textsWithoutTransition(
      'lockDetailPage.lockFeaturesCareEnabledNotTitle',
      'lockDetailPage.lockFeaturesCareEnabledTitle',
    ),
    longTexts: [
      'lockDetailPage.lockFeaturesCareEnabledNotLongTitle',
      'lockDetailPage.lockFeaturesCareEnabledLongTitle',
      'lockDetailPage.lockFeaturesCareEnablingTitle',
      'lockDetailPage.lockFeaturesCareEnablingNotTitle',
    ],
  },
  MainLockState: {
    field: 'm_mainLock',
    texts: [
      'lockDetailPage.mainLockStateClosed',
      'lockDetailPage.mainLockStateOpened',
      'lockDetailPage.mainLockStateOpening',
      'lockDetailPage.mainLockStateClosing',
    ],
  },
};

export const switchDefinition = ({ Code = '' }: { readonly Code?: string }) =>
  Object.hasOwn(switches, Code) ? switches[Code] : undefined;
