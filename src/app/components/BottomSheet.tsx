import { COLOR } from '@orsel/foundation/constants/COLOR';
import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import type { ReactNode } from 'react';
import { Animated, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';
import { CARD_RADIUS } from './RADIUS';
import { useEnterExitAnimation } from './useEnterExitAnimation';

interface BottomSheetProps {
  /** Announced by the screen reader on opening. */
  label?: string;
  /** Opacity of the black overlay, from 0 to 1. */
  dim?: number;
  onPressOutside?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function BottomSheet({ label, dim, onPressOutside, style, children }: BottomSheetProps) {
  const progress = useEnterExitAnimation(220);
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [240, 0] });
  return (
    <Backdrop
      label={label}
      dim={dim}
      opacity={progress}
      onPress={onPressOutside}
      style={styles.backdrop}
    >
      <Animated.View
        style={[
          styles.sheet,
          { paddingBottom: bottomInset() },
          style,
          { transform: [{ translateY }] },
        ]}
      >
        {children}
      </Animated.View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  backdrop: { justifyContent: 'flex-end' },
  sheet: {
    maxHeight: '80%',
    borderTopLeftRadius: CARD_RADIUS,
    borderTopRightRadius: CARD_RADIUS,
    overflow: 'hidden',
    backgroundColor: COLOR.COLOR_WHITE,
  },
});
