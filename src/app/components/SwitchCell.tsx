import { NormalTextCell, type NormalTextCellProps } from './NormalTextCell';
import { SwitchTrack } from './SwitchTrack';
import { TapGuard } from './TapGuard';

interface SwitchCellProps
  extends Pick<
    NormalTextCellProps,
    'title' | 'subTitle' | 'leftIcon' | 'marginTop' | 'needBorder' | 'disabled'
  > {
  value: boolean;
  /** True until the device has confirmed `value`. The user can already toggle the switch again. */
  pending?: boolean;
  /** Called with the requested value. The parent has to pass it as `value` to move the switch. */
  onValueChange: (value: boolean) => unknown;
}

/** A settings row with a switch. Pressing anywhere on the row toggles it. */
export function SwitchCell({ value, pending, onValueChange, ...row }: SwitchCellProps) {
  return (
    // Prevents a double tap from toggling twice.
    <TapGuard resetKey={value}>
      <NormalTextCell
        {...row}
        role="switch"
        checked={value}
        onClick={() => onValueChange(!value)}
        rightIcon={(isBusy) => (
          <SwitchTrack value={value} disabled={row.disabled} pending={pending || isBusy} />
        )}
      />
    </TapGuard>
  );
}
