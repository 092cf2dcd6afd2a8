import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { CellGroup } from './CellGroup';

/** A card of `FormField`s. */
export function FieldGroup({ children, ...titleAndNote }: ComponentProps<typeof CellGroup>) {
  return (
    <CellGroup {...titleAndNote}>
      <View style={styles.fields}>{children}</View>
    </CellGroup>
  );
}

const styles = StyleSheet.create({
  // Hides the line below the last field.
  fields: { paddingHorizontal: 16, marginBottom: -StyleSheet.hairlineWidth },
});
