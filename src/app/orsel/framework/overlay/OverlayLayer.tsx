import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { ToastView } from '../hud/ToastView';
import { type Overlay, overlayStack } from './overlayStack';

/** Draws the overlays, and over them the toast. The app has one, above its navigator. */
export const OverlayLayer = observer(function OverlayLayer() {
  return (
    <>
      {overlayStack.overlays.map((overlay) => (
        <DrawnOverlay key={overlay.key} overlay={overlay} />
      ))}
      <ToastView />
    </>
  );
});

const DrawnOverlay = observer(function DrawnOverlay({ overlay }: { overlay: Overlay }) {
  return <View style={styles.overlay}>{overlay.content}</View>;
});

const styles = StyleSheet.create({
  // Banners leave the rest of the screen to the touches.
  overlay: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
});
