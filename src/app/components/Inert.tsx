import { useClosedOff } from '@platform/inertProps';
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface ClosedOffProps {
  when: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Around what something else may lie over: nobody is to get there by ear or by key, nor by a touch that the
 * phone has aimed before it drew the other.
 */
export function ClosedOff({ when, style, children }: ClosedOffProps) {
  return (
    <View
      collapsable={false}
      style={style}
      onStartShouldSetResponderCapture={() => when}
      {...useClosedOff(when)}
    >
      {children}
    </View>
  );
}
