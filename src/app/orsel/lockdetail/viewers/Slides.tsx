import { useNativeDriver } from '@platform/nativeDriver';
import { type ReactNode, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';

/** How far ahead a stroke counts, in seconds: a short quick one turns the page too. */
const MOMENTUM = 0.15;

interface SlidesProps {
  count: number;
  /** The place of the slide on show. */
  index: number;
  onTurn: (index: number) => void;
  /** A finger has begun to pull the slides. */
  onDrag?: () => void;
  /** The fingers are busy with what a slide shows. */
  isHeld?: boolean;
  /** How high the strip at the lower edge is that belongs to what a slide shows. */
  foot?: number;
  renderSlide: (index: number) => ReactNode;
}

/** As wide as the screen, one beside the other. Only the one on show and its neighbours are drawn. */
export function Slides(props: SlidesProps) {
  const { count, index, onTurn, onDrag, isHeld = false, foot = 0, renderSlide } = props;
  const { width } = useWindowDimensions();
  /** The place, between the slides too, that lies in the middle of the screen. */
  const [position] = useState(() => new Animated.Value(index));

  const turn = (far: number) => {
    const step = Math.abs(far) > width / 2 ? -Math.sign(far) : 0;
    const next = Math.min(Math.max(index + step, 0), count - 1);
    Animated.timing(position, { toValue: next, duration: 200, useNativeDriver }).start();
    if (next !== index) onTurn(next);
  };
  const pull = Gesture.Pan()
    .runOnJS(true)
    .enabled(!isHeld)
    .hitSlop({ bottom: -foot })
    .activeOffsetX([-10, 10])
    .failOffsetY([-10, 10])
    .onStart(() => onDrag?.())
    .onUpdate(({ translationX }) => position.setValue(index - translationX / width))
    .onEnd(({ translationX, velocityX }) => turn(translationX + velocityX * MOMENTUM));

  const translateX = Animated.multiply(position, -width);
  const drawn = [index - 1, index, index + 1].filter((place) => place >= 0 && place < count);
  return (
    <GestureDetector gesture={pull}>
      <View style={styles.frame}>
        <Animated.View style={[styles.strip, { transform: [{ translateX }] }]}>
          {drawn.map((place) => (
            <View
              key={place}
              aria-hidden={place !== index}
              style={[styles.slide, { width, left: place * width }]}
            >
              {renderSlide(place)}
            </View>
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: 'hidden' },
  strip: { flex: 1 },
  slide: { position: 'absolute', top: 0, bottom: 0 },
});
