import { Inert } from '@components/Inert';
import { IsExiting } from '@components/IsExiting';
import { observer } from 'mobx-react';
import { Activity } from 'react';
import { StyleSheet, View } from 'react-native';
import { ToastView } from '../hud/ToastView';
import { type Overlay, overlayStack } from './overlayStack';

/** Renders all popups and banners, and the toast above them. */
export const OverlayLayer = observer(function OverlayLayer() {
  const { overlays, exiting } = overlayStack;
  // Banners, which have no back key handler, stay above dialogs.
  const rendered = [...exiting, ...overlays].sort(
    (one, other) => Number(!one.onBackKey) - Number(!other.onBackKey) || one.key - other.key,
  );
  return (
    <>
      {rendered.map((overlay) => (
        <OverlayView key={overlay.key} overlay={overlay} isExiting={!overlays.includes(overlay)} />
      ))}
      <ToastView />
    </>
  );
});

interface OverlayViewProps {
  overlay: Overlay;
  isExiting: boolean;
}

const OverlayView = observer(function OverlayView({ overlay, isExiting }: OverlayViewProps) {
  return (
    <Activity mode={overlay.isShown ? 'visible' : 'hidden'}>
      {/* This wrapper is needed because browsers pass touches through inert content. */}
      <View
        collapsable={false}
        style={[
          styles.overlay,
          isExiting && (overlay.onBackKey ? styles.exitingDialog : styles.exitingBanner),
        ]}
      >
        <Inert
          // Only the topmost dialog can be used.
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
  // Touches outside a banner reach the screen.
  overlay: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  exitingBanner: { pointerEvents: 'none' },
  // Catches the second tap of a double tap, which would otherwise hit the screen below.
  exitingDialog: { pointerEvents: 'box-only' },
});
