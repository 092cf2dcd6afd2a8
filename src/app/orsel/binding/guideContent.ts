import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';

interface GuideContent {
  /** Addresses, for `GuideScreen`; a screen with one picture takes the first. */
  readonly pictures: readonly string[];
  readonly text?: string;
}

/**
 * What a model has to show and to say to whoever adds one: before the app finds it ("Auth"), or on the
 * way into the network that it opens ("SoftAP"). A list in the user's language counts even when it is
 * empty, a text only when it says something.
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
