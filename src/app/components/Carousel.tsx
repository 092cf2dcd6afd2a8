import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isMotionReduced } from '@platform/reducedMotion';
import { type ReactNode, useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Slides } from './Slides';

const AUTO_PLAY_INTERVAL_MS = 3000;

interface CarouselProps {
  pages: readonly ReactNode[];
  width: number;
  autoPlay?: boolean;
  hasDots?: boolean;
}

export function Carousel({ pages, width, autoPlay, hasDots }: CarouselProps) {
  const [selected, setSelected] = useState(0);
  const [isDragging, setDragging] = useState(false);
  const count = pages.length;
  const index = Math.min(selected, count - 1);

  useEffect(() => {
    if (!autoPlay || isMotionReduced() || isDragging || count < 2) {
      return;
    }
    const timer = setTimeout(() => setSelected((index + 1) % count), AUTO_PLAY_INTERVAL_MS);
    return () => clearTimeout(timer);
  }, [autoPlay, isDragging, count, index]);

  return (
    <View>
      <Slides
        count={count}
        index={index}
        width={width}
        // All pages are rendered, so that the tallest one determines the height.
        offscreenPageLimit={count}
        onIndexChange={setSelected}
        onDragChange={setDragging}
        renderSlide={(page) => pages[page]}
      />
      {hasDots && count > 1 && (
        <View role="tablist" style={styles.dots}>
          {pages.map((_, page) => (
            <Pressable
              // biome-ignore lint/suspicious/noArrayIndexKey: dots have no identity other than their index.
              key={page}
              role="tab"
              aria-label={`${page + 1}/${count}`}
              aria-selected={page === index}
              onPress={() => setSelected(page)}
              hitSlop={{ top: 10, bottom: 10 }}
              style={styles.target}
            >
              <View style={[styles.dot, page === index && styles.current]} />
            </Pressable>
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', justifyContent: 'center', marginBottom: -9 },
  target: { padding: 9 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: COLOR.COLOR_D8D8D8 },
  current: { backgroundColor: COLOR.COLOR_2550F7 },
});
