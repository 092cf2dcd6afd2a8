import { useInertProps } from '@platform/inertProps';
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface InertProps {
  when: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * While `when` is true, hides its children from screen readers, keyboard focus and touches. Use it around
 * content that a popup or another screen covers.
 */
export function Inert({ when, style, children }: InertProps) {
  return (
    <View
      // Otherwise React Native would detach and re-attach the native children when `when` changes, and a text
      // field would lose the focus.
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
