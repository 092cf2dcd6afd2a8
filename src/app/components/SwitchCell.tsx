import { NormalTextCell, type NormalTextCellProps } from './NormalTextCell';
import { Switch } from './Switch';

interface SwitchCellProps
  extends Pick<
    NormalTextCellProps,
    'title' | 'subTitle' | 'leftIcon' | 'marginTop' | 'needBorder'
  > {
  value: boolean;
  disabled?: boolean;
  /** Gets the wished value; the switch moves when `value` does. */
  onValueChange: (value: boolean) => void;
}

/** A row of a settings screen that is on or off. */
export function SwitchCell({ value, disabled, onValueChange, ...texts }: SwitchCellProps) {
  return (
    <NormalTextCell
      {...texts}
      rightIcon={() => (
        <Switch
          label={texts.title}
          value={value}
          disabled={disabled}
          onValueChange={onValueChange}
        />
      )}
    />
  );
}
