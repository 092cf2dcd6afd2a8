import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import type { FeatureButton, IconSet } from '@orsel/devices/profiles/UIProfile';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { strings } from '@orsel/i18n/strings';
import { Door, type LockState, Online } from '../LockState';
import { switchDefinition } from './featureSwitches';

const { CLOSED, OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

/** Indexed by `ENUM_STATUS`. */
const pictures = ['Unselected', 'Selected', 'Selecting', 'Unselecting'] as const;

interface SwitchAppearance {
  readonly text: string;
  readonly picture?: string;
  readonly isOn: boolean;
  /** Looks disabled, but can be pressed. */
  readonly isDimmed: boolean;
}

export function switchAppearance(
  item: FeatureButton,
  lock: LockState,
  hasRoom: boolean,
): SwitchAppearance {
  const icons: IconSet = typeof item.Icon === 'object' ? item.Icon : {};
  const definition = switchDefinition(item);
  if (!definition) {
    return {
      text: strings('lockDetailPage.lockFeaturesUnknownTitle'),
      picture: icons.Selected,
      isOn: false,
      isDimmed: true,
    };
  }
  const state = lock[definition.field];
  const title = getLocalizedField(item, 'Desc') ?? '';
  const texts = (hasRoom && definition.longTexts) || definition.texts;
  const text = state === undefined ? undefined : texts[state];
  // While the status is loading, switches look off. Unsupported switches get the dimmed picture for "on".
  const shownState = state ?? (lock.isPlaceholder ? CLOSED : OPENED);
  return {
    text: text ? strings(text, { title }) : title,
    picture: icons[pictures[shownState] ?? 'Selected'],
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
