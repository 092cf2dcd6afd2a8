import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { hasNativeDriver } from '@platform/nativeDriver';
import { isMotionReduced } from '@platform/reducedMotion';
import { Path, Svg } from '@platform/svg';
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';

interface FingerprintProgressProps {
  touchCount: number;
  requiredTouches: number;
}

/** An animated finger inside a ring that fills up with each touch. */
export function FingerprintProgress({ touchCount, requiredTouches }: FingerprintProgressProps) {
  const isDone = touchCount >= requiredTouches;
  return (
    <View
      accessible
      role="progressbar"
      aria-label="指纹"
      aria-valuemin={0}
      aria-valuemax={requiredTouches}
      aria-valuenow={Math.min(touchCount, requiredTouches)}
      style={styles.container}
    >
      <Ring touchCount={touchCount} requiredTouches={requiredTouches} />
      <Icon
        name={isDone ? 'check' : 'fingerprint'}
        size={104}
        color={touchCount > 0 ? COLOR.COLOR_2550F7 : COLOR.COLOR_A3A3A3}
      />
      {!isDone && <Finger key={touchCount} />}
    </View>
  );
}

function Ring({ touchCount, requiredTouches }: FingerprintProgressProps) {
  return (
    <View style={StyleSheet.absoluteFill}>
      <Svg width={SIZE} height={SIZE} viewBox={`${-SIZE / 2} ${-SIZE / 2} ${SIZE} ${SIZE}`}>
        {Array.from({ length: requiredTouches }, (_, index) => (
          <Path
            // biome-ignore lint/suspicious/noArrayIndexKey: segments only differ in their index.
            key={index}
            d={arc(
              index / requiredTouches + SEGMENT_GAP,
              (index + 1) / requiredTouches - SEGMENT_GAP,
            )}
            fill="none"
            stroke={index < touchCount ? COLOR.COLOR_2550F7 : COLOR.COLOR_E7E9F1}
            strokeWidth={10}
            strokeLinecap="round"
          />
        ))}
      </Svg>
    </View>
  );
}

/** SVG path along the ring. `from` and `to` are fractions of the circle, clockwise from the top. */
const arc = (from: number, to: number) =>
  `M${pointAt(from)} A${RADIUS} ${RADIUS} 0 0 1 ${pointAt(to)}`;

const pointAt = (fraction: number) => {
  const angle = 2 * Math.PI * fraction;
  return `${RADIUS * Math.sin(angle)} ${-RADIUS * Math.cos(angle)}`;
};

/** An animated finger that lifts and touches again, as the user should do. A new `key` restarts it. */
function Finger() {
  const [lift] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (isMotionReduced()) {
      return;
    }
    const move = (toValue: number, delay: number) =>
      Animated.timing(lift, {
        toValue,
        delay,
        duration: 450,
        useNativeDriver: hasNativeDriver,
        easing: Easing.inOut(Easing.quad),
      });
    const touches = Animated.loop(Animated.sequence([move(1, 400), move(0, 300)]));
    touches.start();
    return () => touches.stop();
  }, [lift]);
  const translateY = lift.interpolate({ inputRange: [0, 1], outputRange: [0, 44] });
  return (
    <Animated.View style={[styles.finger, { transform: [{ translateY }] }]}>
      <Icon name="handPointingUp" size={76} color={COLOR.COLOR_333333} />
    </Animated.View>
  );
}

const SIZE = 220;
const RADIUS = 100;
/** Space on both sides of each segment, as a fraction of the circle. */
const SEGMENT_GAP = 0.014;

const styles = StyleSheet.create({
  container: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: SIZE,
    height: SIZE,
    marginBottom: 44,
  },
  finger: { position: 'absolute', top: 118 },
});
