import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TapGuard } from './TapGuard';

interface StickyHeaderLayoutProps {
  /** Stays above the rest, from edge to edge. */
  header: ReactNode;
  children: ReactNode;
}

/** The content of a screen under what stays above it. A banner that comes late puts something else under the finger. */
export function StickyHeaderLayout({ header, children }: StickyHeaderLayoutProps) {
  const [height, setHeight] = useState(0);
  return (
    <>
      <View
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={styles.head}
      >
        {header}
      </View>
      <TapGuard resetKey={height} style={styles.content}>
        {children}
      </TapGuard>
    </>
  );
}

const styles = StyleSheet.create({
  // Something in it may lie over the content.
  head: { zIndex: 1 },
  content: { flex: 1 },
});
