import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TapGuard } from './TapGuard';

interface StickyHeaderLayoutProps {
  header: ReactNode;
  children: ReactNode;
}

/**
 * Lays out a screen below a fixed header. Taps are ignored briefly when the height of the header changes,
 * because the content has just moved.
 */
export function StickyHeaderLayout({ header, children }: StickyHeaderLayoutProps) {
  const [height, setHeight] = useState(0);
  return (
    <>
      <View
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={styles.header}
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
  // Lets parts of the header overlap the content.
  header: { zIndex: 1 },
  content: { flex: 1 },
});
