import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';

interface GuideContent {
  /** Image URLs. Some screens show only the first one. */
  readonly pictures: readonly string[];
  readonly text?: string;
}

/**
 * Returns the instructions for adding a lock of this model. "Auth" explains how to prepare the lock, "SoftAP"
 * how to join the lock's hotspot.
 * If the translated text (e.g. `AuthText_en`) is empty, returns the untranslated one (`AuthText`). An empty
 * list of translated pictures is returned as it is, so that the guide shows no pictures.
 */
export function guideContent(
  profile: DeviceProfile | undefined,
  step: 'Auth' | 'SoftAP' = 'Auth',
): GuideContent {
  const guide = profile?.Resources?.AddGuide ?? {};
  return {
    pictures: getLocalizedField(guide, `${step}Icons`) ?? [],
    text: getLocalizedField(guide, `${step}Text`) || undefined,
  };
}
