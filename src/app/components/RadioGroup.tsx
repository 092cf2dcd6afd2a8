import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Children, createContext, type ReactNode, useContext, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

/** What a button stands for. */
export type RadioValue = string | number;

interface RadioGroupLook {
  /** Across a ring. */
  size: number;
  /** Of a ring's line. */
  thickness: number;
  color: string;
  /** Of the chosen button. */
  activeColor: string;
  /** Behind the chosen button. */
  highlightColor?: string;
}

interface RadioGroupState extends RadioGroupLook {
  selectedIndex: number;
  onSelect: (index: number, value: RadioValue) => void;
}

const look: RadioGroupLook = {
  size: 20,
  thickness: 2,
  color: COLOR.COLOR_747474,
  activeColor: COLOR.COLOR_2550F7,
};

const Group = createContext<RadioGroupState>({ ...look, selectedIndex: 0, onSelect: () => {} });
const RadioIndex = createContext(0);

/** The group around the caller. */
export const useRadioGroup = () => useContext(Group);

/** The caller's place in its group. */
export const useRadioIndex = () => useContext(RadioIndex);

interface RadioGroupProps extends Partial<RadioGroupLook> {
  selectedIndex?: number;
  onSelect?: (index: number, value: RadioValue) => void;
  style?: StyleProp<ViewStyle>;
  /** `RadioButton`s. */
  children: ReactNode;
}

/** Buttons of which one is chosen. A press chooses at once; a new `selectedIndex` does so too. */
export function RadioGroup(props: RadioGroupProps) {
  const { selectedIndex = 0, onSelect, style, children, ...own } = props;
  const [given, setGiven] = useState(selectedIndex);
  const [selected, setSelected] = useState(selectedIndex);
  if (given !== selectedIndex) {
    setGiven(selectedIndex);
    setSelected(selectedIndex);
  }
  const state = {
    ...look,
    ...own,
    selectedIndex: selected,
    onSelect: (index: number, value: RadioValue) => {
      setSelected(index);
      onSelect?.(index, value);
    },
  };
  return (
    <Group value={state}>
      <View role="radiogroup" style={style}>
        {Children.toArray(children).map((button, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a button is known by its place.
          <RadioIndex key={index} value={index}>
            {button}
          </RadioIndex>
        ))}
      </View>
    </Group>
  );
}
