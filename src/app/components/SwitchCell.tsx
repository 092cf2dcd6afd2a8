/*
 * A text row with a switch at its right end. A press only passes the opposite of `value` to the
 * parent, and the switch moves once the parent supplies the new value. The spinner shows while
 * either `pending` or the row's own busy flag is set.
 */
import { NormalTextCell, type NormalTextCellProps } from './NormalTextCell';
import { SwitchTrack } from './SwitchTrack';
import { TapGuard } from './TapGuard';

interface SwitchCellProps
  extends Pick<
    NormalTextCellProps,
    'title' | 'subTitle' | 'leftIcon' | 'marginTop' | 'needBorder' | 'disabled'
  > {
  value: boolean;
  /** True until the device has confirmed `value`. */
  pending?: boolean;
  onValueChange: (value: boolean) => unknown;
}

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
