import { useNativeDriver } from '@platform/nativeDriver';
import { suppressNextClick } from '@platform/suppressNextClick';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { animationDuration } from './animationDuration';

/** How far ahead a stroke counts, in seconds: a short quick one turns the page too. */
const MOMENTUM_S = 0.15;

interface SlidesProps {
  count: number;
  /** The place of the slide on show. */
  index: number;
  /** A stroke of the finger asks for another slide. Without it only their owner turns them. */
  onIndexChange?: (index: number) => void;
  /** A finger has begun to pull the slides, or has let go of them. */
  onDragChange?: (isPulled: boolean) => void;
  /** The fingers are busy with what a slide shows. */
  isSwipeDisabled?: boolean;
  /** How high the strip at the lower edge is that belongs to what a slide shows. */
  excludedBottomHeight?: number;
  /** That of each slide; the screen's when left out. */
  width?: number;
  /** How many slides are drawn on each side of the one on show. */
  offscreenPageLimit?: number;
  /**
   * What a slide is about, where its place may change. The one on show then stays as it is, wherever it
   * has gone.
   */
  keyOf?: (index: number) => string;
  renderSlide: (index: number) => ReactNode;
}

/** One beside the other, as high as the place that they are in or as the highest of them. */
export function Slides(props: SlidesProps) {
  const {
    count,
    index,
    onIndexChange,
    onDragChange,
    isSwipeDisabled,
    excludedBottomHeight = 0,
    offscreenPageLimit = 1,
    keyOf,
    renderSlide,
  } = props;
  const screen = useWindowDimensions();
  const { width = screen.width } = props;
  /** The place, between the slides too, that lies in the middle. */
  const [position] = useState(() => new Animated.Value(index));

  const key = keyOf?.(index);
  const last = useRef(key);
  useLayoutEffect(() => {
    if (key !== undefined && key === last.current) {
      position.setValue(index);
    } else {
      animateTo(position, index);
    }
    last.current = key;
  }, [position, index, key]);

  const handleRelease = (far: number) => {
    suppressNextClick();
    const step = Math.abs(far) > width / 2 ? -Math.sign(far) : 0;
    const next = Math.min(Math.max(index + step, 0), count - 1);
    if (next === index) {
      animateTo(position, index);
    } else {
      onIndexChange?.(next);
    }
  };
  const pan = Gesture.Pan()
    .runOnJS(true)
    .enabled(!!onIndexChange && !isSwipeDisabled && count > 1)
    .hitSlop({ bottom: -excludedBottomHeight })
    .activeOffsetX([-10, 10])
    .failOffsetY([-10, 10])
    .onStart(() => onDragChange?.(true))
    .onUpdate(({ translationX }) => position.setValue(index - translationX / width))
    .onEnd(({ translationX, velocityX }) => handleRelease(translationX + velocityX * MOMENTUM_S))
    .onFinalize(() => onDragChange?.(false));

  const first = Math.max(index - offscreenPageLimit, 0);
  const end = Math.min(index + offscreenPageLimit, count - 1);
  const drawn = Array.from({ length: end - first + 1 }, (_, place) => first + place);
  const translateX = Animated.multiply(position, -width);
  return (
    // A stroke up or down is the page's.
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View style={[styles.frame, { width }]}>
        <Animated.View
          style={[styles.strip, { marginLeft: first * width, transform: [{ translateX }] }]}
        >
          {drawn.map((place) => (
            <View key={keyOf?.(place) ?? place} aria-hidden={place !== index} style={{ width }}>
              {renderSlide(place)}
            </View>
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const animateTo = (position: Animated.Value, toValue: number) =>
  Animated.timing(position, { toValue, duration: animationDuration(200), useNativeDriver }).start();

const styles = StyleSheet.create({
  frame: { flexGrow: 1, flexShrink: 1, overflow: 'hidden' },
  strip: { flexGrow: 1, flexShrink: 1, flexDirection: 'row' },
});
