import { SwitchTrack } from './SwitchTrack';
import { Touchable } from './Touchable';

interface SwitchProps {
  /** Accessibility label. */
  label: string;
  value: boolean;
  disabled?: boolean;
  /** True until the device has confirmed `value`. */
  pending?: boolean;
  onValueChange: (value: boolean) => unknown;
}

/** A standalone switch. For settings use `SwitchCell`. */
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
