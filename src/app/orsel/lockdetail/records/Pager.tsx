import { useNativeDriver } from '@platform/nativeDriver';
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';

interface PagerProps {
  /** The place of the page on show. */
  index: number;
  pages: readonly (() => ReactNode)[];
}

/** Pages side by side that only their owner turns. Each is drawn once it has been turned to. */
export function Pager({ index, pages }: PagerProps) {
  const { width } = useWindowDimensions();
  const [position] = useState(() => new Animated.Value(index));
  const [opened, setOpened] = useState<readonly number[]>([index]);
  if (!opened.includes(index)) {
    setOpened([...opened, index]);
  }

  useEffect(() => {
    Animated.timing(position, { toValue: index, duration: 250, useNativeDriver }).start();
  }, [position, index]);

  const translateX = Animated.multiply(position, -width);
  return (
    <View style={styles.frame}>
      <Animated.View style={[styles.strip, { transform: [{ translateX }] }]}>
        {pages.map((page, place) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: the pages keep their places.
            key={place}
            aria-hidden={place !== index}
            style={{ width }}
          >
            {opened.includes(place) && page()}
          </View>
        ))}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: 'hidden' },
  strip: { flex: 1, flexDirection: 'row' },
});
