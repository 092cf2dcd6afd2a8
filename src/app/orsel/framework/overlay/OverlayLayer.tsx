import { Inert } from '@components/Inert';
import { IsExiting } from '@components/IsExiting';
import { observer } from 'mobx-react';
import { Activity } from 'react';
import { StyleSheet, View } from 'react-native';
import { ToastView } from '../hud/ToastView';
import { type Overlay, overlayStack } from './overlayStack';

/** Draws the overlays, and over them the toast. The app has one, above its navigator. */
export const OverlayLayer = observer(function OverlayLayer() {
  const { overlays, exiting } = overlayStack;
  // A banner leads somewhere, also while a dialog lies over the screen.
  const drawn = [...exiting, ...overlays].sort(
    (one, other) => Number(!one.onBackKey) - Number(!other.onBackKey) || one.key - other.key,
  );
  return (
    <>
      {drawn.map((overlay) => (
        <DrawnOverlay key={overlay.key} overlay={overlay} isExiting={!overlays.includes(overlay)} />
      ))}
      <ToastView />
    </>
  );
});

interface DrawnOverlayProps {
  overlay: Overlay;
  isExiting: boolean;
}

/** One whose screen is covered keeps what was typed into it, and is there again when the user is. */
const DrawnOverlay = observer(function DrawnOverlay({ overlay, isExiting }: DrawnOverlayProps) {
  return (
    <Activity mode={overlay.isShown ? 'visible' : 'hidden'}>
      {/* Around what is closed off, through which a browser lets the touches fall. */}
      <View
        collapsable={false}
        style={[styles.overlay, isExiting && (overlay.onBackKey ? styles.exiting : styles.gone)]}
      >
        <Inert
          when={
            isExiting ||
            (overlay.onBackKey !== undefined && overlay.key < (overlayStack.topModal?.key ?? 0))
          }
          style={styles.overlay}
        >
          <IsExiting value={isExiting}>{overlay.content}</IsExiting>
        </Inert>
      </View>
    </Activity>
  );
});

const styles = StyleSheet.create({
  // Banners leave the rest of the screen to the touches.
  overlay: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  gone: { pointerEvents: 'none' },
  // The second of two taps was meant for the pop-up, and not for what has come to light below it.
  exiting: { pointerEvents: 'box-only' },
});
