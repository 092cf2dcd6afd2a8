import { useInertProps } from '@platform/inertProps';
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface InertProps {
  when: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Around what something else may lie over: nobody is to get there by ear or by key, nor by a touch that the
 * phone has aimed before it drew the other.
 */
export function Inert({ when, style, children }: InertProps) {
  return (
    <View
      collapsable={false}
      style={style}
      onStartShouldSetResponderCapture={() => when}
      {...useInertProps(when)}
    >
      {children}
    </View>
  );
}
