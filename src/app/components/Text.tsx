import type { ComponentPropsWithRef } from 'react';
import { Text as PhoneText } from 'react-native';

/** A text as the screens are laid out for: the phone's font size setting does not enlarge it. */
export function Text(props: ComponentPropsWithRef<typeof PhoneText>) {
  return <PhoneText allowFontScaling={false} {...props} />;
}
