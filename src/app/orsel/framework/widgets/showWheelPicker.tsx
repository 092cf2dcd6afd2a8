import { WheelPicker, type WheelPickerProps } from '@components/WheelPicker';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';

/**
 * Shows a picker with one or more wheels. Resolves with the selected index of each wheel, or with undefined
 * if the user cancels or the screen closes.
 */
export function showWheelPicker(
  { overlays: { actionSheetView } }: { overlays: ScreenOverlays },
  options: Omit<WheelPickerProps, 'onCancel' | 'onConfirm'>,
): Promise<readonly number[] | undefined> {
  // Closes an open picker first. Otherwise React would reuse it, and the new picker would start with the old
  // selection.
  actionSheetView.hide();
  return actionSheetView.prompt((answer) => (
    <WheelPicker {...options} onCancel={() => answer()} onConfirm={answer} />
  ));
}
