import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';

/** Guide content for the old screens, which don't translate it. */
export function olderGuide(profile: DeviceProfile | undefined) {
  const { AuthIcons: pictures = [], AuthText: text } = profile?.Resources?.AddGuide ?? {};
  return { pictures, text };
}
