import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, View } from 'react-native';
import { CellGroup } from './CellGroup';
import { Icon } from './Icon';
import { NormalTextCell } from './NormalTextCell';

interface OptionGroupProps<Value> {
  title?: string;
  note?: string;
  options: readonly { value: Value; title: string; subTitle?: string }[];
  selected: Value | undefined;
  /** True until the device has confirmed `selected`. */
  pending?: boolean;
  disabled?: boolean;
  onSelect: (value: Value) => unknown;
}

/** A card of options with a single selection. */
export function OptionGroup<Value extends string | number | boolean>(
  props: OptionGroupProps<Value>,
) {
  const { title, note, options, selected, pending = false, disabled, onSelect } = props;
  return (
    <View role="radiogroup" aria-label={title}>
      <CellGroup title={title} note={note}>
        {options.map((option) => {
          const isSelected = option.value === selected;
          return (
            <NormalTextCell
              key={String(option.value)}
              role="radio"
              title={option.title}
              subTitle={option.subTitle}
              checked={isSelected}
              disabled={disabled}
              // Not disabled when selected, because a screen reader would announce the option as unavailable.
              onClick={() => !isSelected && onSelect(option.value)}
              rightIcon={(isBusy) =>
                isBusy || (isSelected && pending) ? (
                  <ActivityIndicator color={COLOR.COLOR_2550F7} />
                ) : (
                  isSelected && <Icon name="check" size={22} color={COLOR.COLOR_2550F7} />
                )
              }
            />
          );
        })}
      </CellGroup>
    </View>
  );
}
