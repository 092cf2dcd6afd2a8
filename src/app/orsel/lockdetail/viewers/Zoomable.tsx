import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import { type ReactNode, useRef, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { clampToScreen, type Zoom, zoomTo } from './zoom';

const DOUBLE_TAP_SCALE = 2.5;
const DOUBLE_TAP_MS = 200;
const MAX_TAP_DISTANCE = 10;

interface ZoomableProps {
  onTap: () => void;
  onZoom: (isZoomed: boolean) => void;
  children: ReactNode;
}

/** Lets the user zoom the content with a pinch or a double tap. */
export function Zoomable({ onTap, onZoom, children }: ZoomableProps) {
  const { width, height } = useWindowDimensions();
  // `useWindowDimensions` includes the system's navigation bar, but the app ends above it.
  const screen = { width, height: height - bottomInset() };
  const [isZoomed, setZoomed] = useState(false);
  const [animated] = useState(() => ({
    scale: new Animated.Value(1),
    x: new Animated.Value(0),
    y: new Animated.Value(0),
  }));
  const committedZoom = useRef<Zoom>({ scale: 1, x: 0, y: 0 });
  const pinchCenter = useRef({ x: 0, y: 0 });

  const show = (zoom: Zoom) => {
    animated.scale.setValue(zoom.scale);
    animated.x.setValue(zoom.x);
    animated.y.setValue(zoom.y);
  };
  const commit = (zoom: Zoom) => {
    show(zoom);
    committedZoom.current = zoom;
    setZoomed(zoom.scale > 1);
    onZoom(zoom.scale > 1);
  };

  const pinchedZoom = ({ scale }: { scale: number }) =>
    zoomTo(committedZoom.current.scale * scale, committedZoom.current, pinchCenter.current, screen);
  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onStart(({ focalX: x, focalY: y }) => {
      pinchCenter.current = { x, y };
    })
    .onUpdate((fingers) => show(pinchedZoom(fingers)))
    .onEnd((fingers) => commit(pinchedZoom(fingers)));

  const movedZoom = (finger: { translationX: number; translationY: number }) => {
    const { scale, x, y } = committedZoom.current;
    const target = { scale, x: x + finger.translationX, y: y + finger.translationY };
    return clampToScreen(target, screen);
  };
  const pan = Gesture.Pan()
    .runOnJS(true)
    .enabled(isZoomed)
    .maxPointers(1)
    .onUpdate((finger) => show(movedZoom(finger)))
    .onEnd((finger) => commit(movedZoom(finger)));

  const doubleTap = Gesture.Tap()
    .runOnJS(true)
    .numberOfTaps(2)
    .maxDelay(DOUBLE_TAP_MS)
    .maxDistance(MAX_TAP_DISTANCE)
    .onEnd((finger) =>
      commit(zoomTo(isZoomed ? 1 : DOUBLE_TAP_SCALE, committedZoom.current, finger, screen)),
    );
  const singleTap = Gesture.Tap().runOnJS(true).maxDistance(MAX_TAP_DISTANCE).onEnd(onTap);

  const { scale, x, y } = animated;
  return (
    <GestureDetector gesture={Gesture.Race(pinch, pan, Gesture.Exclusive(doubleTap, singleTap))}>
      <View style={styles.fill}>
        <Animated.View style={{ transform: [{ translateX: x }, { translateY: y }, { scale }] }}>
          {children}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
