import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';

interface AddButtonProps {
  /** What it adds. */
  label: string;
  onPress: () => void;
}

/** At the right end of a list's header. */
export function AddButton({ label, onPress }: AddButtonProps) {
  return (
    <Touchable label={label} onPress={onPress}>
      <Icon name="plus" />
    </Touchable>
  );
}
