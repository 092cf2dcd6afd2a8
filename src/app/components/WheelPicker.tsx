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
  /** What each wheel offers. */
  wheels: readonly (readonly string[])[];
  /** Read out for each wheel, where its options don't say what they are. */
  accessibilityLabels?: readonly string[];
  /** The places of what is chosen at first, one for each wheel. */
  selected: readonly number[];
  /** After each turn of a wheel: where the wheels are to go, when the choice can't be had. */
  constrain?: (selected: readonly number[]) => readonly number[];
  cancelText?: string;
  confirmText?: string;
  onConfirm: (selected: readonly number[]) => void;
  onCancel: () => void;
}

/** Picks by turning one or more wheels. Its owner takes it away after either button. */
export function WheelPicker(props: WheelPickerProps) {
  const {
    title,
    wheels,
    accessibilityLabels,
    constrain = (places) => places,
    onConfirm,
    onCancel,
  } = props;
  const { cancelText = strings('common.cancelTxt') } = props;
  const { confirmText = strings('common.confirmTxt') } = props;
  const [selected, setSelected] = useState(props.selected);
  /** What the user sees in the middle, also of a wheel that still turns. */
  const shown = useRef([...props.selected]);
  // Always a new list, so that the wheels are drawn again and go back to what could not be changed.
  const turn = (wheel: number, place: number) =>
    setSelected((places) => [...constrain(places.map((old, at) => (at === wheel ? place : old)))]);
  return (
    <BottomSheet label={title} dim={0.5} onPressOutside={onCancel}>
      <Text style={[textStyles.title, styles.title]}>{title}</Text>
      <View style={styles.wheels}>
        <View style={styles.chosen} />
        {wheels.map((options, wheel) => (
          <Wheel
            // biome-ignore lint/suspicious/noArrayIndexKey: a wheel is known by its place.
            key={wheel}
            label={accessibilityLabels?.[wheel] ?? title}
            options={options}
            selected={selected[wheel] ?? 0}
            onScrollPast={(place) => {
              shown.current[wheel] = place;
            }}
            onSelect={(place) => turn(wheel, place)}
          />
        ))}
      </View>
      <PopupButtons
        buttons={[
          { title: cancelText, onPress: onCancel },
          {
            title: confirmText,
            color: COLOR.COLOR_2550F7,
            onPress: () => onConfirm(constrain(shown.current)),
          },
        ]}
      />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  title: { textAlign: 'center', paddingHorizontal: 20, paddingTop: 16 },
  wheels: { flexDirection: 'row', paddingHorizontal: 16, marginVertical: 12 },
  chosen: {
    position: 'absolute',
    top: 88,
    left: 16,
    right: 16,
    height: 44,
    borderRadius: RADIUS,
    backgroundColor: COLOR.COLOR_F3F3F3,
  },
});
