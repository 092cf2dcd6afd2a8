import { COLOR } from '@orsel/foundation/constants/COLOR';
import { type ComponentRef, type ReactNode, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

const STAY = 3000;

interface CarouselProps {
  /** Each as wide as the carousel; a key tells them apart. */
  pages: readonly ReactNode[];
  width: number;
  height?: number;
  /** The pages follow one another by themselves, and the first one follows the last. */
  turnsItself?: boolean;
  /** Shows below how many pages there are and which one this is. */
  hasDots?: boolean;
}

/** Pages side by side, turned by a stroke of the finger. */
export function Carousel({ pages, width, height, turnsItself, hasDots }: CarouselProps) {
  const view = useRef<ComponentRef<typeof ScrollView>>(null);
  const [current, setCurrent] = useState(0);
  const place = useRef(0);
  const isHeld = useRef(false);
  const count = pages.length;

  useEffect(() => {
    if (!turnsItself || count < 2) return;
    const timer = setInterval(() => {
      if (!isHeld.current) view.current?.scrollTo({ x: ((place.current + 1) % count) * width });
    }, STAY);
    return () => clearInterval(timer);
  }, [turnsItself, count, width]);

  const hold = (held: boolean) => () => {
    isHeld.current = held;
  };
  return (
    <View>
      <ScrollView
        ref={view}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        style={[styles.pages, { width, height }]}
        scrollEventThrottle={50}
        onScroll={({ nativeEvent }) => {
          place.current = Math.round(nativeEvent.contentOffset.x / width);
          if (hasDots) setCurrent(place.current);
        }}
        // Phones that scroll by themselves end the touch when they begin to.
        onTouchStart={hold(true)}
        onScrollBeginDrag={hold(true)}
        onTouchEnd={hold(false)}
        onScrollEndDrag={hold(false)}
      >
        {pages}
      </ScrollView>
      {hasDots && count > 1 && (
        <View style={styles.dots} aria-hidden>
          {pages.map((_, index) => (
            <View
              // biome-ignore lint/suspicious/noArrayIndexKey: a dot is nothing but its place.
              key={index}
              style={[styles.dot, index === current && styles.current]}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pages: { flexGrow: 0 },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 6, paddingTop: 8 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: COLOR.COLOR_D8D8D8 },
  current: { backgroundColor: COLOR.COLOR_2550F7 },
});
