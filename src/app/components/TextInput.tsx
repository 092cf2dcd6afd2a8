import type { ComponentPropsWithRef } from 'react';
import { TextInput as PhoneTextInput, StyleSheet } from 'react-native';

/** An input whose text keeps its designed size, whatever the phone's font size setting. */
export function TextInput({ style, ...props }: ComponentPropsWithRef<typeof PhoneTextInput>) {
  return <PhoneTextInput allowFontScaling={false} {...props} style={[styles.input, style]} />;
}

// The caret shows where one types. A browser would draw a frame as well.
const styles = StyleSheet.create({ input: { outlineStyle: 'solid', outlineWidth: 0 } });
