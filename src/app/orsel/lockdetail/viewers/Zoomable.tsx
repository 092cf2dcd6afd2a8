import { type ReactNode, useRef, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';

const LARGEST = 5;
const BY_DOUBLE_TAP = 2.5;
/** The second tap of two comes within this time, in milliseconds. */
const DOUBLE_TAP = 200;
/** A finger that moves further doesn't tap. */
const STILL = 10;

interface ZoomableProps {
  onTap: () => void;
  /** Hears whether it is larger than the screen; then one finger moves it. */
  onZoom: (isZoomed: boolean) => void;
  children: ReactNode;
}

/** Two fingers make its content larger, and so do two taps. */
export function Zoomable({ onTap, onZoom, children }: ZoomableProps) {
  const { width, height } = useWindowDimensions();
  const [isZoomed, setZoomed] = useState(false);
  const [shown] = useState(() => ({
    scale: new Animated.Value(1),
    x: new Animated.Value(0),
    y: new Animated.Value(0),
  }));
  /** What the fingers have left, while they are away. */
  const rest = useRef({ scale: 1, x: 0, y: 0 });

  /** No edge comes further in than the screen's own. */
  const within = (offset: number, scale: number, size: number) => {
    const most = ((scale - 1) * size) / 2;
    return Math.min(Math.max(offset, -most), most);
  };
  const show = (scale: number, x: number, y: number) => {
    const place = {
      scale: Math.min(Math.max(scale, 1), LARGEST),
      x: within(x, scale, width),
      y: within(y, scale, height),
    };
    shown.scale.setValue(place.scale);
    shown.x.setValue(place.x);
    shown.y.setValue(place.y);
    return place;
  };
  const leave = (place: typeof rest.current) => {
    rest.current = place;
    setZoomed(place.scale > 1);
    onZoom(place.scale > 1);
  };

  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onUpdate(({ scale }) => {
      const { current } = rest;
      show(current.scale * scale, current.x * scale, current.y * scale);
    })
    .onEnd(({ scale }) => {
      const { current } = rest;
      leave(show(current.scale * scale, current.x * scale, current.y * scale));
    });
  const move = Gesture.Pan()
    .runOnJS(true)
    .enabled(isZoomed)
    .onUpdate(({ translationX, translationY }) => {
      const { scale, x, y } = rest.current;
      show(scale, x + translationX, y + translationY);
    })
    .onEnd(({ translationX, translationY }) => {
      const { scale, x, y } = rest.current;
      leave(show(scale, x + translationX, y + translationY));
    });
  const twice = Gesture.Tap()
    .runOnJS(true)
    .numberOfTaps(2)
    .maxDelay(DOUBLE_TAP)
    .maxDistance(STILL)
    .onEnd(({ x, y }) => {
      const scale = isZoomed ? 1 : BY_DOUBLE_TAP;
      // What lies under the finger stays there.
      leave(show(scale, (width / 2 - x) * (scale - 1), (height / 2 - y) * (scale - 1)));
    });
  const once = Gesture.Tap().runOnJS(true).maxDistance(STILL).onEnd(onTap);

  const { scale, x, y } = shown;
  return (
    <GestureDetector gesture={Gesture.Race(pinch, move, Gesture.Exclusive(twice, once))}>
      <View style={styles.whole}>
        <Animated.View style={{ transform: [{ translateX: x }, { translateY: y }, { scale }] }}>
          {children}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  whole: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
