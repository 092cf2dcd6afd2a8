import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from './BottomSheet';
import { PopupButtons } from './PopupButtons';
import { RADIUS } from './RADIUS';
import { Text } from './Text';
import { textStyles } from './textStyles';
import { Wheel } from './Wheel';

export interface WheelPickerProps {
  title: string;
  wheels: readonly (readonly string[])[];
  accessibilityLabels?: readonly string[];
  /** The initial index of each wheel. */
  selected: readonly number[];
  /** Corrects a combination that isn't allowed. */
  constrain?: (selected: readonly number[]) => readonly number[];
  cancelText?: string;
  confirmText?: string;
  onConfirm: (selected: readonly number[]) => void;
  onCancel: () => void;
}

/** A picker with one or more wheels. The parent has to close it in `onConfirm` and `onCancel`. */
export function WheelPicker(props: WheelPickerProps) {
  const {
    title,
    wheels,
    accessibilityLabels,
    constrain = (indexes) => indexes,
    onConfirm,
    onCancel,
  } = props;
  const { cancelText = strings('common.cancelTxt') } = props;
  const { confirmText = strings('common.confirmTxt') } = props;
  const [selected, setSelected] = useState(props.selected);
  /** Indexes of the options in the middle, also while a wheel is still turning. */
  const middleIndexes = useRef([...props.selected]);
  // Always creates a new array, so that the wheels re-render and turn back after a rejected selection.
  const handleSelect = (wheel: number, index: number) =>
    setSelected((indexes) => [
      ...constrain(indexes.map((old, at) => (at === wheel ? index : old))),
    ]);
  return (
    <BottomSheet label={title} dim={0.5} onPressOutside={onCancel}>
      <Text style={[textStyles.title, styles.title]}>{title}</Text>
      <View style={styles.wheels}>
        <View style={styles.selectedRow} />
        {wheels.map((options, wheel) => (
          <Wheel
            // biome-ignore lint/suspicious/noArrayIndexKey: wheels are identified by their index.
            key={wheel}
            label={accessibilityLabels?.[wheel] ?? title}
            options={options}
            selected={selected[wheel] ?? 0}
            onMiddleChange={(index) => {
              middleIndexes.current[wheel] = index;
            }}
            onSelect={(index) => handleSelect(wheel, index)}
          />
        ))}
      </View>
      <PopupButtons
        buttons={[
          { title: cancelText, onPress: onCancel },
          {
            title: confirmText,
            color: COLOR.COLOR_2550F7,
            onPress: () => onConfirm(constrain(middleIndexes.current)),
          },
        ]}
      />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  title: { textAlign: 'center', paddingHorizontal: 20, paddingTop: 16 },
  wheels: { flexDirection: 'row', paddingHorizontal: 16, marginVertical: 12 },
  selectedRow: {
    // `Wheel` shows two rows, each 44 high, above the selected one.
    position: 'absolute',
    top: 88,
    left: 16,
    right: 16,
    height: 44,
    borderRadius: RADIUS,
    backgroundColor: COLOR.COLOR_F3F3F3,
  },
});
