import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Settling } from './TapGuard';

interface UnderHeadProps {
  /** Stays above the rest, from edge to edge. */
  head: ReactNode;
  children: ReactNode;
}

/** The content of a screen under what stays above it. A banner that comes late puts something else under the finger. */
export function UnderHead({ head, children }: UnderHeadProps) {
  const [height, setHeight] = useState(0);
  return (
    <>
      <View
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={styles.head}
      >
        {head}
      </View>
      <Settling shown={height} style={styles.content}>
        {children}
      </Settling>
    </>
  );
}

const styles = StyleSheet.create({
  // Something in it may lie over the content.
  head: { zIndex: 1 },
  content: { flex: 1 },
});
