import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import { type ReactNode, useRef, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { clampToScreen, type Zoom, zoomTo } from './zoom';

const DOUBLE_TAP_SCALE = 2.5;
/** The second tap of two comes within this time, in milliseconds. */
const DOUBLE_TAP_MS = 200;
/** A finger that moves further doesn't tap. */
const MAX_TAP_DISTANCE = 10;

interface ZoomableProps {
  onTap: () => void;
  /** Hears whether it is larger than the screen; then one finger moves it. */
  onZoom: (isZoomed: boolean) => void;
  children: ReactNode;
}

/** Two fingers make its content larger, and so do two taps. */
export function Zoomable({ onTap, onZoom, children }: ZoomableProps) {
  const { width, height } = useWindowDimensions();
  // The app ends above the phone's own bar.
  const screen = { width, height: height - bottomInset() };
  const [isZoomed, setZoomed] = useState(false);
  const [shown] = useState(() => ({
    scale: new Animated.Value(1),
    x: new Animated.Value(0),
    y: new Animated.Value(0),
  }));
  /** What the fingers have left, while they are away. */
  const committedZoom = useRef<Zoom>({ scale: 1, x: 0, y: 0 });
  /** Where two fingers have begun. */
  const pinchCenter = useRef({ x: 0, y: 0 });

  const show = (zoom: Zoom) => {
    shown.scale.setValue(zoom.scale);
    shown.x.setValue(zoom.x);
    shown.y.setValue(zoom.y);
  };
  const commit = (zoom: Zoom) => {
    show(zoom);
    committedZoom.current = zoom;
    setZoomed(zoom.scale > 1);
    onZoom(zoom.scale > 1);
  };

  const pinched = ({ scale }: { scale: number }) =>
    zoomTo(committedZoom.current.scale * scale, committedZoom.current, pinchCenter.current, screen);
  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onStart(({ focalX: x, focalY: y }) => {
      pinchCenter.current = { x, y };
    })
    .onUpdate((fingers) => show(pinched(fingers)))
    .onEnd((fingers) => commit(pinched(fingers)));

  const moved = (finger: { translationX: number; translationY: number }) => {
    const { scale, x, y } = committedZoom.current;
    const wanted = { scale, x: x + finger.translationX, y: y + finger.translationY };
    return clampToScreen(wanted, screen);
  };
  const move = Gesture.Pan()
    .runOnJS(true)
    .enabled(isZoomed)
    .maxPointers(1)
    .onUpdate((finger) => show(moved(finger)))
    .onEnd((finger) => commit(moved(finger)));

  const twice = Gesture.Tap()
    .runOnJS(true)
    .numberOfTaps(2)
    .maxDelay(DOUBLE_TAP_MS)
    .maxDistance(MAX_TAP_DISTANCE)
    .onEnd((finger) =>
      commit(zoomTo(isZoomed ? 1 : DOUBLE_TAP_SCALE, committedZoom.current, finger, screen)),
    );
  const once = Gesture.Tap().runOnJS(true).maxDistance(MAX_TAP_DISTANCE).onEnd(onTap);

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
