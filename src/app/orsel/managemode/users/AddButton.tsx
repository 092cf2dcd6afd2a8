import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';

interface AddButtonProps {
  /** For screen readers. */
  label: string;
  onPress: () => void;
}

/** For the right side of a list's header. */
export function AddButton({ label, onPress }: AddButtonProps) {
  return (
    <Touchable label={label} onPress={onPress}>
      <Icon name="plus" />
    </Touchable>
  );
}
