import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';

interface AddButtonProps {
  /** For screen readers. */
  label: string;
  onPress: () => void;
}

export function AddButton({ label, onPress }: AddButtonProps) {
  return (
    <Touchable label={label} onPress={onPress}>
      <Icon name="plus" />
    </Touchable>
  );
}
