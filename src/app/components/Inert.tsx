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
      // Prevents React Native from restructuring the native views when `when` changes.
      collapsable={false}
      style={style}
      onStartShouldSetResponderCapture={() => when}
      {...useInertProps(when)}
    >
      {children}
    </View>
  );
}
