import { Icon } from '@components/Icon';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';

/** The icon at the start of a record row. */
export function RecordIcon(props: ComponentProps<typeof Icon> & { readonly color: string }) {
  return (
    // "14" is the opacity in hexadecimal: 8 %.
    <View style={[styles.disc, { backgroundColor: `${props.color}14` }]}>
      <Icon {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  disc: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
