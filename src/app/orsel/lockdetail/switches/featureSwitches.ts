import type { FeatureName } from '@orsel/generallock/types';
import type { StringKey } from '@orsel/i18n/strings';

/** They all take the title of the switch. */
export type SwitchText = Extract<
  StringKey,
  | `lockDetailPage.lockFeatures${'Reverse' | 'Alarm' | 'Child' | 'Care'}${string}`
  | `lockDetailPage.mainLockState${'Open' | 'Clos'}${string}`
>;

/** By the states of `ENUM_STATUS`: off, on, being switched on, being switched off. */
type TextsByState = readonly [off: SwitchText, on: SwitchText, SwitchText, SwitchText];

export interface FeatureSwitch {
  /** What it switches in the lock's state. */
  readonly field: FeatureName;
  readonly texts: TextsByState;
  /** For a row with room: one of two switches at most. */
  readonly longTexts?: TextsByState;
  /** The texts that ask before it is switched begin with this. */
  readonly question?: 'electronicLock' | 'armedLock' | 'childLock' | 'careLock';
}

const textsWithoutTransition = (off: SwitchText, on: SwitchText): TextsByState => [
  off,
  on,
  on,
  off,
];

const switches: Readonly<Record<string, FeatureSwitch>> = {
  ElectronicReverseLock: {
    field: 'm_lock',
    question: 'electronicLock',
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
    question: 'armedLock',
    texts: textsWithoutTransition(
      'lockDetailPage.lockFeaturesAlarmEnabledNotTitle',
      'lockDetailPage.lockFeaturesAlarmEnabledTitle',
    ),
  },
  ChildLock: {
    field: 'm_child',
    question: 'childLock',
    texts: textsWithoutTransition(
      'lockDetailPage.lockFeaturesChildLockEnabledNotTitle',
      'lockDetailPage.lockFeaturesChildLockEnabledTitle',
    ),
  },
  OneKeyCare: {
    field: 'm_care',
    question: 'careLock',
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

/** Nothing for a switch that the app doesn't know. */
export const featureSwitch = ({ Code = '' }: { readonly Code?: string }) =>
  Object.hasOwn(switches, Code) ? switches[Code] : undefined;
