/*
 * Lets the user tick brands in a bottom sheet. The ticks are a draft in local state: the confirm
 * button hands them to `onConfirm`, while a press outside only calls `onClose`, so the parent's
 * selection stays as it was. The sheet doesn't hide itself, so the parent has to remove it after
 * either call.
 */
import { BottomSheet } from '@components/BottomSheet';
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

interface BrandFilterProps {
  /**
   * Each name serves as both the React key and the identity of a tick, so the names must be
   * unique.
   */
  brands: readonly string[];
  selected: readonly string[];
  /**
   * Receives an empty list if nothing is ticked, for example after a reset.
   */
  onConfirm: (selected: readonly string[]) => void;
  onClose: () => void;
}

export function BrandFilter({ brands, selected, onConfirm, onClose }: BrandFilterProps) {
  // `selected` is only the starting value. A later change of the prop doesn't reach the ticks
  // while the sheet is mounted.
  const [ticked, setTicked] = useState(selected);
  // Builds a new array, because React ignores a state that is the same object. A new tick goes to
  // the end: from [A, B], unticking A and ticking it again gives [B, A], so the order is that of
  // ticking and not that of `brands`.
  const toggle = (brand: string) =>
    setTicked(
      ticked.includes(brand) ? ticked.filter((other) => other !== brand) : [...ticked, brand],
    );
  const title = strings('selectDevicePage.filterDefaultTitle');
  return (
    <BottomSheet label={title} onPressOutside={onClose}>
      <Text role="heading" style={[textStyles.title, styles.title]}>
        {title}
      </Text>
      <ScrollView style={styles.brands}>
        {brands.map((brand) => (
          <Brand
            key={brand}
            name={brand}
            isTicked={ticked.includes(brand)}
            onPress={() => toggle(brand)}
          />
        ))}
      </ScrollView>
      <View style={styles.buttons}>
        <View style={styles.button}>
          <Button
            kind="quiet"
            title={strings('selectDevicePage.filterPopResetButtonTitle')}
            onPress={() => setTicked([])}
          />
        </View>
        <View style={styles.button}>
          <Button
            title={strings('selectDevicePage.filterPopConfirmButtonTitle')}
            onPress={() => onConfirm(ticked)}
          />
        </View>
      </View>
    </BottomSheet>
  );
}

interface BrandProps {
  name: string;
  isTicked: boolean;
  onPress: () => void;
}

/**
 * Holds no state: the tick comes from the draft in `BrandFilter`, and a press only asks for a
 * toggle.
 */
function Brand({ name, isTicked, onPress }: BrandProps) {
  return (
    <Touchable role="checkbox" checked={isTicked} style={styles.brand} onPress={onPress}>
      <Text style={[textStyles.body, styles.name]}>{name}</Text>
      <Icon
        name={isTicked ? 'checkCircle' : 'circleOutline'}
        color={isTicked ? COLOR.COLOR_2550F7 : COLOR.COLOR_A3A3A3}
      />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  title: { textAlign: 'center', paddingVertical: 16 },
  brands: { flexGrow: 0 },
  brand: {
    flexDirection: 'row',
    minHeight: 52,
    gap: 12,
    marginHorizontal: 20,
    paddingVertical: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: COLOR.COLOR_E7E7E7,
  },
  name: { flex: 1 },
  buttons: { flexDirection: 'row', gap: 12, padding: 16 },
  button: { flex: 1 },
});
