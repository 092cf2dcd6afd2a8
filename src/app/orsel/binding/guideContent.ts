import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';

interface GuideContent {
  /** Image URLs. */
  readonly pictures: readonly string[];
  readonly text?: string;
}

/**
 * Returns the instructions for adding a lock of this model. "Auth" explains how to prepare the lock, "SoftAP"
 * how to join the lock's hotspot.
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
