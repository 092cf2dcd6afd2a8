/*
 * Draws a coloured disc with an icon that grows into place when it appears. If waves are wanted
 * and the user hasn't asked for reduced motion, a second disc of the same colour keeps spreading
 * and fading behind it.
 */
import { Icon, type IconName } from '@components/Icon';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { hasNativeDriver } from '@platform/nativeDriver';
import { isMotionReduced } from '@platform/reducedMotion';
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';

interface UnlockEmblemProps {
  icon: IconName;
  color: string;
  hasWaves?: boolean;
}

export function UnlockEmblem({ icon, color, hasWaves = false }: UnlockEmblemProps) {
  const progress = useEnterExitAnimation(240);
  // Overshoots slightly before settling: the scale rises from 0.8 to 1.06 at 60 % of the progress,
  // then falls back to 1.
  const scale = progress.interpolate({ inputRange: [0, 0.6, 1], outputRange: [0.8, 1.06, 1] });
  return (
    <View style={styles.place}>
      {hasWaves && !isMotionReduced() && <Wave color={color} />}
      <Animated.View style={[styles.disc, { backgroundColor: color, transform: [{ scale }] }]}>
        <Icon name={icon} size={46} color={COLOR.COLOR_WHITE} />
      </Animated.View>
    </View>
  );
}

function Wave({ color }: { color: string }) {
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const easing = Easing.out(Easing.quad);
    const wave = Animated.timing(progress, {
      toValue: 1,
      duration: 1600,
      easing,
      useNativeDriver: hasNativeDriver,
    });
    const waves = Animated.loop(wave);
    waves.start();
    // The loop doesn't end by itself, so it has to be stopped when the wave is removed.
    return () => waves.stop();
  }, [progress]);
  // The easing makes the wave fast at first: after 800 of the 1600 ms, the progress is already
  // 0.75, which gives an opacity of about 0.09 and a scale of about 1.34. It is invisible at the
  // end, which hides the jump back to the start.
  const waveStyle = {
    backgroundColor: color,
    opacity: progress.interpolate({ inputRange: [0, 1], outputRange: [0.35, 0] }),
    transform: [{ scale: progress.interpolate({ inputRange: [0, 1], outputRange: [1, 1.45] }) }],
  };
  return <Animated.View style={[styles.disc, styles.wave, waveStyle]} />;
}

/**
 * At its largest, the wave is 88 * 1.45 = 127.6 wide, so it extends 19.8 beyond each side and just
 * fits into the margin of 20.
 */
const SIZE = 88;

const styles = StyleSheet.create({
  place: { width: SIZE, height: SIZE, margin: 20 },
  disc: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  wave: { position: 'absolute' },
});
