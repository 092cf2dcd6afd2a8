import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import type { ComponentPropsWithRef } from 'react';
import { Text as NativeText } from 'react-native';

/**
 * A text that ignores the phone's font size setting, because the layouts have fixed sizes.
 * In browsers, a double tap doesn't select it.
 */
export function Text({ style, ...props }: ComponentPropsWithRef<typeof NativeText>) {
  return (
    <NativeText
      allowFontScaling={false}
      selectable={false}
      {...props}
      style={isAndroid() ? [systemFont, style] : style}
    />
  );
}

/**
 * Some Android phones use the manufacturer's font if `fontFamily` is missing. An empty name prevents that.
 */
const systemFont = { fontFamily: '' };
