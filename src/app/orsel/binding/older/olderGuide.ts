import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';

/** What `GuideScreen` shows of a model on the older screens, which are the same in every language. */
export function olderGuide(profile: DeviceProfile | undefined) {
  const { AuthIcons: pictures = [], AuthText: text } = profile?.Resources?.AddGuide ?? {};
  return { pictures, text };
}
