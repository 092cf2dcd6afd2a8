import { WheelPicker, type WheelPickerProps } from '@components/WheelPicker';
import type { ScreenOverlays } from '../overlay/ScreenOverlays';

/**
 * Has a screen show a picker of one or more wheels, in place of the one that is open. Gives the places of
 * what was chosen, one for each wheel, or nothing: the cancel button, a touch above the picker, the back
 * key and the end of the screen close it.
 */
export function showWheelPicker(
  { overlays: { actionSheetView } }: { overlays: ScreenOverlays },
  options: Omit<WheelPickerProps, 'onCancel' | 'onConfirm'>,
): Promise<readonly number[] | undefined> {
  // One that is open would keep its own choice.
  actionSheetView.hide();
  return actionSheetView.prompt((answer) => (
    <WheelPicker {...options} onCancel={() => answer()} onConfirm={answer} />
  ));
}
