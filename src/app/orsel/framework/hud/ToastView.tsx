import { RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import { useEffect } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { lateToasts, pauseToastsWhileInactive, toasts } from './toasts';

/** Renders the current toasts above everything else. They don't block touches. */
export const ToastView = observer(function ToastView() {
  useEffect(pauseToastsWhileInactive, []);
  const { current: toast } = toasts;
  const { current: late } = lateToasts;
  return (
    <>
      <View role="status" style={styles.layer}>
        {toast && <Toast text={toast.text} />}
      </View>
      <View role="status" style={[styles.layer, styles.low]}>
        {late && <Toast text={late.text} />}
      </View>
    </>
  );
});

function Toast({ text }: { text: string }) {
  const opacity = useEnterExitAnimation();
  return (
    <Animated.View style={[styles.toast, { opacity }]}>
      <Text style={[textStyles.detail, styles.text]}>{text}</Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  // At the bottom of the screen, so that the toast doesn't cover a dialog or a normal toast.
  low: { justifyContent: 'flex-end', paddingBottom: 96 },
  toast: {
    maxWidth: '80%',
    borderRadius: RADIUS,
    paddingHorizontal: 16,
    paddingVertical: 12,
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
    boxShadow: '0 2px 12px rgba(0, 0, 0, 0.18)',
  },
  text: { color: COLOR.COLOR_WHITE, textAlign: 'center' },
});
