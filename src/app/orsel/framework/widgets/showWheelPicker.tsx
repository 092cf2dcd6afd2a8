import { WheelPicker, type WheelPickerProps } from '@components/WheelPicker';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';
import { runAsAction } from '../screen/runAsAction';

/**
 * Has a screen show a picker of one or more wheels, in place of the one that is open. Either button, a
 * touch above it, the back key and the end of the screen close it.
 */
export function showWheelPicker(
  { overlays: { actionSheetView } }: { overlays: ScreenOverlays },
  { onConfirm, ...options }: Omit<WheelPickerProps, 'onCancel'>,
): void {
  const close = () => actionSheetView.hide();
  // One that is open would keep its own choice.
  close();
  actionSheetView.show(
    <WheelPicker
      {...options}
      onCancel={close}
      onConfirm={(selected) => {
        close();
        runAsAction(() => onConfirm(selected));
      }}
    />,
    close,
  );
}
