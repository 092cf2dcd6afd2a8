import { useInertProps } from '@platform/inertProps';
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface InertProps {
  when: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Blocks touches, keyboard focus and screen readers in content that a popup or another screen covers. */
export function Inert({ when, style, children }: InertProps) {
  return (
    <View
      // Otherwise React Native re-attaches the children each time `when` changes, and a text field loses the
      // focus.
      collapsable={false}
      style={style}
      // Captures all touches, so that they don't reach the children.
      onStartShouldSetResponderCapture={() => when}
      {...useInertProps(when)}
    >
      {children}
    </View>
  );
}
