import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { RefreshControlProps } from './refreshControl.types';
import { suppressNextClick } from './suppressNextClick';

/** Pull distance that triggers a refresh. The indicator stays there while the list reloads. */
const PULL_THRESHOLD = 56;
const INDICATOR_SIZE = 40;

interface PropsFromList {
  style?: StyleProp<ViewStyle>;
  /** The list. In a browser, React Native renders it inside its `refreshControl`. */
  children?: ReactNode;
}

/** Pull-to-refresh with a finger or the mouse, for the `refreshControl` prop of a list. */
export function RefreshControl(props: RefreshControlProps & PropsFromList) {
  const { refreshing, onRefresh, offset = 0, style, children } = props;
  const frame = useRef<View>(null);
  const [pulled, setPulled] = useState(0);
  const refresh = useEffectEvent(() => {
    if (!refreshing) {
      onRefresh();
    }
  });

  useEffect(() => {
    // In a browser, the ref of a view is a DOM element.
    const element = frame.current as unknown as HTMLElement;
    return addPullListeners(element, setPulled, () => refresh());
  }, []);

  const distance = refreshing ? PULL_THRESHOLD : pulled;
  return (
    <View ref={frame} style={[style, styles.frame]}>
      {distance > 0 && (
        // Covers the list, as on Android, to prevent a layout shift.
        <View style={[styles.disc, { top: distance + offset - INDICATOR_SIZE }]}>
          <ActivityIndicator animating={distance === PULL_THRESHOLD} />
        </View>
      )}
      {children}
    </View>
  );
}

function addPullListeners(
  element: HTMLElement,
  onPull: (distance: number) => void,
  refresh: () => void,
) {
  let startY: number | undefined;
  let distance = 0;
  const startPull = (y: number) => {
    const list = element.lastElementChild;
    startY = list && list.scrollTop <= 0 ? y : undefined;
  };
  const updatePull = (y: number) => {
    if (startY === undefined) {
      return;
    }
    // The indicator moves half as far as the finger.
    distance = Math.min(Math.max((y - startY) / 2, 0), PULL_THRESHOLD);
    onPull(distance);
  };
  const endPull = () => {
    if (distance === PULL_THRESHOLD) {
      refresh();
      // Releasing the mouse must not click the element under it.
      suppressNextClick();
    }
    startY = undefined;
    distance = 0;
    onPull(0);
  };
  const handlers: Record<string, (event: never) => void> = {
    touchstart: ({ touches }: TouchEvent) => startPull(touches[0]?.clientY ?? 0),
    touchmove: ({ touches }: TouchEvent) => updatePull(touches[0]?.clientY ?? 0),
    touchend: endPull,
    touchcancel: endPull,
    mousedown: ({ clientY }: MouseEvent) => startPull(clientY),
    mousemove: ({ clientY }: MouseEvent) => updatePull(clientY),
    mouseup: endPull,
    mouseleave: endPull,
  };
  for (const [name, handler] of Object.entries(handlers)) {
    element.addEventListener(name, handler as EventListener, { passive: true });
  }
  return () => {
    for (const [name, handler] of Object.entries(handlers)) {
      element.removeEventListener(name, handler as EventListener);
    }
  };
}

const styles = StyleSheet.create({
  // Otherwise pulling with the mouse selects text.
  frame: { userSelect: 'none' },
  disc: {
    position: 'absolute',
    zIndex: 1,
    alignSelf: 'center',
    width: INDICATOR_SIZE,
    height: INDICATOR_SIZE,
    borderRadius: INDICATOR_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
    boxShadow: '0 2px 8px rgba(0, 0, 0, 0.2)',
    pointerEvents: 'none',
  },
});
