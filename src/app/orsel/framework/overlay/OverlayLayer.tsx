import { Leaving } from '@components/Leaving';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { ToastView } from '../hud/ToastView';
import { type Overlay, overlayStack } from './overlayStack';

/** Draws the overlays, and over them the toast. The app has one, above its navigator. */
export const OverlayLayer = observer(function OverlayLayer() {
  const { overlays, leaving } = overlayStack;
  const drawn = [...leaving, ...overlays].sort((one, other) => one.key - other.key);
  return (
    <>
      {drawn.map((overlay) => (
        <DrawnOverlay key={overlay.key} overlay={overlay} isLeaving={!overlays.includes(overlay)} />
      ))}
      <ToastView />
    </>
  );
});

interface DrawnOverlayProps {
  overlay: Overlay;
  isLeaving: boolean;
}

const DrawnOverlay = observer(function DrawnOverlay({ overlay, isLeaving }: DrawnOverlayProps) {
  return (
    <View aria-hidden={isLeaving} style={[styles.overlay, isLeaving && styles.leaving]}>
      <Leaving value={isLeaving}>{overlay.content}</Leaving>
    </View>
  );
});

const styles = StyleSheet.create({
  // Banners leave the rest of the screen to the touches.
  overlay: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  leaving: { pointerEvents: 'none' },
});
