import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';

/** Like `guideContent`, but ignores translations, because the old screens are always in Chinese. */
export function olderGuide(profile: DeviceProfile | undefined) {
  const { AuthIcons: pictures = [], AuthText: text } = profile?.Resources?.AddGuide ?? {};
  return { pictures, text };
}
