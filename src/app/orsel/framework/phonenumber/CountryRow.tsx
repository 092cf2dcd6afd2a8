import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import { type Country, countryName } from './Country';

interface CountryRowProps {
  label: string;
  country: Country;
  /** Should open the country picker (route "phoneAreCode"). */
  onPress: () => void;
}

/** The country of a phone number. */
export function CountryRow({ label, country, onPress }: CountryRowProps) {
  return (
    <Touchable style={styles.row} onPress={onPress}>
      <Text style={textStyles.detail}>{label}</Text>
      <Text style={[textStyles.body, styles.country]}>
        {`${countryName(country)}  (+${country.tel})`}
      </Text>
      <View style={styles.arrow}>
        <Icon name="chevronRight" size={20} color={COLOR.COLOR_747474} />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    justifyContent: 'flex-start',
    minHeight: 56,
    gap: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_D1D1D1,
  },
  arrow: { marginHorizontal: -6 },
  country: { flex: 1, textAlign: 'right' },
});
