import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import type { FeatureButton, IconSet } from '@orsel/devices/profiles/UIProfile';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { strings } from '@orsel/i18n/strings';
import { Door, type LockState, Online } from '../LockState';
import { featureSwitch } from './featureSwitches';

const { CLOSED, OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

/** By the states of `ENUM_STATUS`. */
const pictures = ['Unselected', 'Selected', 'Selecting', 'Unselecting'] as const;

interface SwitchAppearance {
  readonly text: string;
  /** An address. */
  readonly picture?: string;
  readonly isOn: boolean;
  /** It looks as if it could not be switched now; why not is told to whoever tries. */
  readonly isDimmed: boolean;
}

/** `hasRoom`: the row holds two switches at most. */
export function switchAppearance(
  item: FeatureButton,
  lock: LockState,
  hasRoom: boolean,
): SwitchAppearance {
  const icons: IconSet = typeof item.Icon === 'object' ? item.Icon : {};
  const known = featureSwitch(item);
  if (!known) {
    return {
      text: strings('lockDetailPage.lockFeaturesUnknownTitle'),
      picture: icons.Selected,
      isOn: false,
      isDimmed: true,
    };
  }
  const state = lock[known.field];
  const title = getLocalizedField(item, 'Desc') ?? '';
  const texts = (hasRoom && known.longTexts) || known.texts;
  const text = state === undefined ? undefined : texts[state];
  // Most are off: while the lock is awaited, a picture of "on" would only flash up.
  const shown = state ?? (lock.isPlaceholder ? CLOSED : OPENED);
  return {
    text: text ? strings(text, { title }) : title,
    picture: icons[pictures[shown] ?? 'Selected'],
    isOn: state === OPENED || state === OPENING,
    isDimmed:
      !text ||
      state === OPENING ||
      state === CLOSING ||
      lock.online !== Online.ONLINE ||
      lock.door === Door.NOT_CLOSED ||
      lock.door === Door.UNLOCKED,
  };
}
