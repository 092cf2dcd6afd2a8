import { SwitchTrack } from './SwitchTrack';
import { Touchable } from './Touchable';

interface SwitchProps {
  /** What it switches. */
  label: string;
  value: boolean;
  disabled?: boolean;
  /** The device has not confirmed `value` yet. */
  pending?: boolean;
  /** Gets the wished value; the switch moves when `value` does. */
  onValueChange: (value: boolean) => unknown;
}

/** A switch by itself; in a row of settings it is a `SwitchCell`. */
export function Switch({ label, value, disabled, pending, onValueChange }: SwitchProps) {
  return (
    <Touchable
      role="switch"
      label={label}
      checked={value}
      disabled={disabled || pending}
      onPress={() => onValueChange(!value)}
    >
      <SwitchTrack value={value} disabled={disabled} pending={pending} />
    </Touchable>
  );
}
