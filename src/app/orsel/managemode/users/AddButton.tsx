import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';

interface AddButtonProps {
  /** What it adds. */
  label: string;
  /** Of the screen, which puts it there with `setParams`. */
  onPress: (() => void) | undefined;
}

/** At the right end of a list's header. */
export function AddButton({ label, onPress }: AddButtonProps) {
  return (
    <Touchable label={label} onPress={() => onPress?.()}>
      <Icon name="plus" />
    </Touchable>
  );
}
