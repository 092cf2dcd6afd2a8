/*
 * Holds the selected position of a set of radio buttons and shares it, with the styling, through a
 * context. A second context, provided separately around each child, tells a button its own
 * position. A button compares the two to see whether it is selected, and calls the shared
 * `onSelect` when pressed.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Children, createContext, type ReactNode, useContext, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

export type RadioValue = string | number;

interface RadioGroupStyle {
  size: number;
  thickness: number;
  color: string;
  /** Ring color of the selected button. */
  activeColor: string;
  /** Background color of the selected button. */
  highlightColor?: string;
}

interface RadioGroupState extends RadioGroupStyle {
  selectedIndex: number;
  onSelect: (index: number, value: RadioValue) => void;
}

const defaultStyle: RadioGroupStyle = {
  size: 20,
  thickness: 2,
  color: COLOR.COLOR_747474,
  activeColor: COLOR.COLOR_2550F7,
};

/**
 * Outside a group, both contexts fall back to index 0, so a button looks selected there and
 * pressing it does nothing.
 */
const RadioGroupContext = createContext<RadioGroupState>({
  ...defaultStyle,
  selectedIndex: 0,
  onSelect: () => {},
});
const RadioIndexContext = createContext(0);

export const useRadioGroup = () => useContext(RadioGroupContext);

export const useRadioIndex = () => useContext(RadioIndexContext);

interface RadioGroupProps extends Partial<RadioGroupStyle> {
  selectedIndex?: number;
  onSelect?: (index: number, value: RadioValue) => void;
  style?: StyleProp<ViewStyle>;
  /** `RadioButton`s. */
  children: ReactNode;
}

/** Selects a button as soon as it is pressed, without waiting for a new `selectedIndex`. */
export function RadioGroup(props: RadioGroupProps) {
  const { selectedIndex = 0, onSelect, style, children, ...customStyle } = props;
  const [previousIndex, setPreviousIndex] = useState(selectedIndex);
  const [selected, setSelected] = useState(selectedIndex);
  // Runs during rendering, so the old selection is never painted after the prop changes. While the
  // parent keeps passing the same index, the user's own choice stays.
  if (previousIndex !== selectedIndex) {
    setPreviousIndex(selectedIndex);
    setSelected(selectedIndex);
  }
  const state = {
    ...defaultStyle,
    ...customStyle,
    selectedIndex: selected,
    onSelect: (index: number, value: RadioValue) => {
      setSelected(index);
      onSelect?.(index, value);
    },
  };
  // `Children.toArray` drops null and booleans, so a button left out by a condition takes no index
  // and the later ones move up.
  return (
    <RadioGroupContext value={state}>
      <View role="radiogroup" style={style}>
        {Children.toArray(children).map((button, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: buttons are identified by their index.
          <RadioIndexContext key={index} value={index}>
            {button}
          </RadioIndexContext>
        ))}
      </View>
    </RadioGroupContext>
  );
}
