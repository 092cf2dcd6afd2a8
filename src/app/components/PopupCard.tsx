import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';
import { CARD_RADIUS } from './RADIUS';
import { useEnterExitAnimation } from './useEnterExitAnimation';

interface PopupCardProps {
  /** Announced by the screen reader on opening. */
  label?: string;
  /** Announced after `label`. */
  details?: string;
  /** Opacity of the black overlay, from 0 to 1. */
  dim?: number;
  /** Skips the fade-in, for a popup that is the first thing the app shows. */
  isInstant?: boolean;
  onPressOutside?: () => void;
  /** Rendered at the upper right corner, outside the card. */
  corner?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A white card in the middle of the dimmed screen. */
export function PopupCard(props: PopupCardProps) {
  const { label, details, dim, isInstant, onPressOutside, corner, style, children } = props;
  const progress = useEnterExitAnimation(isInstant ? 0 : undefined);
  const scale = progress.interpolate({ inputRange: [0, 1], outputRange: [0.95, 1] });
  return (
    <Backdrop
      label={label}
      details={details}
      dim={dim}
      opacity={progress}
      onPress={onPressOutside}
      style={styles.backdrop}
    >
      <Animated.View style={[styles.frame, style, { transform: [{ scale }] }]}>
        {corner && <View style={styles.corner}>{corner}</View>}
        <View style={styles.card}>{children}</View>
      </Animated.View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  backdrop: { alignItems: 'center', justifyContent: 'center' },
  // The minimum width keeps text fields usable on small phones.
  frame: { width: '70%', minWidth: 262, maxHeight: '80%' },
  corner: { alignSelf: 'flex-end' },
  card: {
    flexShrink: 1,
    borderRadius: CARD_RADIUS,
    overflow: 'hidden',
    backgroundColor: COLOR.COLOR_WHITE,
  },
});
