import type { ComponentPropsWithRef } from 'react';
import { TextInput as NativeTextInput, StyleSheet } from 'react-native';

/** A text input that ignores the phone's font size setting, like `Text`. */
export function TextInput({ style, ...props }: ComponentPropsWithRef<typeof NativeTextInput>) {
  return <NativeTextInput allowFontScaling={false} {...props} style={[styles.input, style]} />;
}

// Removes the focus outline of browsers. The caret shows the focus.
const styles = StyleSheet.create({ input: { outlineStyle: 'solid', outlineWidth: 0 } });
