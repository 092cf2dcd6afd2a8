import { NormalTextCell, type NormalTextCellProps } from './NormalTextCell';
import { SwitchTrack } from './SwitchTrack';
import { TapGuard } from './TapGuard';

interface SwitchCellProps
  extends Pick<
    NormalTextCellProps,
    'title' | 'subTitle' | 'leftIcon' | 'marginTop' | 'needBorder' | 'disabled'
  > {
  value: boolean;
  /** The device has not confirmed `value` yet. */
  pending?: boolean;
  /** Gets the wished value; the switch moves when `value` does. */
  onValueChange: (value: boolean) => unknown;
}

/** A row of a settings screen that is on or off; a touch anywhere on it switches. */
export function SwitchCell({ value, pending, onValueChange, ...row }: SwitchCellProps) {
  return (
    // The second tap of two would switch it back.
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
