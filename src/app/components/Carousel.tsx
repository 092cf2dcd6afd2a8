import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isMotionReduced } from '@platform/reducedMotion';
import { type ReactNode, useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Slides } from './Slides';

const AUTO_PLAY_INTERVAL_MS = 3000;

interface CarouselProps {
  /** Each as wide as the carousel. */
  pages: readonly ReactNode[];
  width: number;
  /**
   * The pages follow one another by themselves, and the first one follows the last. They don't where the
   * user wants less motion.
   */
  autoPlay?: boolean;
  /** Shows below how many pages there are and which one this is; a press on a dot turns to its page. */
  hasDots?: boolean;
}

/** Pages side by side, turned by a stroke of the finger. */
export function Carousel({ pages, width, autoPlay, hasDots }: CarouselProps) {
  const [chosen, setChosen] = useState(0);
  const [isDragging, setPulled] = useState(false);
  const count = pages.length;
  const index = Math.min(chosen, count - 1);

  useEffect(() => {
    if (!autoPlay || isMotionReduced() || isDragging || count < 2) {
      return;
    }
    const timer = setTimeout(() => setChosen((index + 1) % count), AUTO_PLAY_INTERVAL_MS);
    return () => clearTimeout(timer);
  }, [autoPlay, isDragging, count, index]);

  return (
    <View>
      <Slides
        count={count}
        index={index}
        width={width}
        // The highest page gives the height.
        offscreenPageLimit={count}
        onIndexChange={setChosen}
        onDragChange={setPulled}
        renderSlide={(place) => pages[place]}
      />
      {hasDots && count > 1 && (
        <View role="tablist" style={styles.dots}>
          {pages.map((_, place) => (
            <Pressable
              // biome-ignore lint/suspicious/noArrayIndexKey: a dot is nothing but its place.
              key={place}
              role="tab"
              aria-label={`${place + 1}/${count}`}
              aria-selected={place === index}
              onPress={() => setChosen(place)}
              hitSlop={{ top: 10, bottom: 10 }}
              style={styles.target}
            >
              <View style={[styles.dot, place === index && styles.current]} />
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
