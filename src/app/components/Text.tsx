import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import type { ComponentPropsWithRef } from 'react';
import { Text as PhoneText } from 'react-native';

/**
 * A text as the screens are laid out for: the phone's font size setting does not enlarge it. A browser
 * would let a double tap select it.
 */
export function Text({ style, ...props }: ComponentPropsWithRef<typeof PhoneText>) {
  return (
    <PhoneText
      allowFontScaling={false}
      selectable={false}
      {...props}
      style={isAndroid() ? [systemFont, style] : style}
    />
  );
}

/** Some makers of Android phones would put a font of their own in its place. */
const systemFont = { fontFamily: '' };
