import { hasNativeDriver } from '@platform/nativeDriver';
import { suppressNextClick } from '@platform/suppressNextClick';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { animationDuration } from './animationDuration';

/** A released swipe counts as if it had continued for this time, so that a short, quick swipe is enough. */
const MOMENTUM_S = 0.15;

interface SlidesProps {
  count: number;
  index: number;
  /** Without this, the user can't swipe. */
  onIndexChange?: (index: number) => void;
  onDragChange?: (isDragging: boolean) => void;
  isSwipeDisabled?: boolean;
  /** Height of an area at the bottom in which swipes are ignored, e.g. for video controls. */
  excludedBottomHeight?: number;
  width?: number;
  /** Number of slides to render on each side of the current one. */
  offscreenPageLimit?: number;
  /** Needed if slides can be added or removed, so that the current one stays visible. */
  keyOf?: (index: number) => string;
  renderSlide: (index: number) => ReactNode;
}

/** Slides that the user swipes horizontally. */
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
  /** Index of the visible slide, with fractions during a swipe. */
  const [position] = useState(() => new Animated.Value(index));

  const key = keyOf?.(index);
  const previousKey = useRef(key);
  useLayoutEffect(() => {
    if (key !== undefined && key === previousKey.current) {
      // The slide has a new index, because others were added or removed before it.
      position.setValue(index);
    } else {
      animateTo(position, index);
    }
    previousKey.current = key;
  }, [position, index, key]);

  const handleRelease = (distance: number) => {
    // In browsers, the end of a swipe would also click the element under the pointer.
    suppressNextClick();
    const step = Math.abs(distance) > width / 2 ? -Math.sign(distance) : 0;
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
  const last = Math.min(index + offscreenPageLimit, count - 1);
  const renderedIndexes = Array.from({ length: last - first + 1 }, (_, offset) => first + offset);
  const translateX = Animated.multiply(position, -width);
  return (
    // Vertical swipes scroll the page.
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View style={[styles.frame, { width }]}>
        <Animated.View
          style={[styles.strip, { marginLeft: first * width, transform: [{ translateX }] }]}
        >
          {renderedIndexes.map((slide) => (
            <View key={keyOf?.(slide) ?? slide} aria-hidden={slide !== index} style={{ width }}>
              {renderSlide(slide)}
            </View>
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const animateTo = (position: Animated.Value, toValue: number) =>
  Animated.timing(position, {
    toValue,
    duration: animationDuration(200),
    useNativeDriver: hasNativeDriver,
  }).start();

const styles = StyleSheet.create({
  frame: { flexGrow: 1, flexShrink: 1, overflow: 'hidden' },
  strip: { flexGrow: 1, flexShrink: 1, flexDirection: 'row' },
});
