import { COLOR } from '@orsel/foundation/constants/COLOR';
import { adjustableProps } from '@platform/adjustableProps';
import { type ComponentRef, memo, useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, Pressable, StyleSheet, View } from 'react-native';
import { Text } from './Text';
import { textStyles } from './textStyles';

const ROW_HEIGHT = 44;
/** Above the chosen option and below it. */
const ROWS_EACH_SIDE = 2;
/** A wheel that has not moved for so long has come to rest. */
const REST_DELAY_MS = 120;

interface WheelProps {
  /** What is chosen on it. */
  label: string;
  options: readonly string[];
  /** The place of the chosen one. */
  selected: number;
  /** While the wheel turns: the place of the option that passes the middle. */
  onScrollPast: (place: number) => void;
  /** It has come to rest at another option. */
  onSelect: (place: number) => void;
}

/** A column of options of which the one in the middle is chosen. */
export function Wheel({ label, options, selected, onScrollPast, onSelect }: WheelProps) {
  const list = useRef<ComponentRef<typeof FlatList<string>>>(null);
  const offset = useRef(selected * ROW_HEIGHT);
  const isHeld = useRef(false);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [middle, setMiddle] = useState(selected);

  const scrollToOption = useCallback((place: number, animated = true) => {
    list.current?.scrollToOffset({ offset: place * ROW_HEIGHT, animated });
  }, []);
  const middleIndex = () => Math.min(Math.round(offset.current / ROW_HEIGHT), options.length - 1);

  const rest = () => {
    resting.current = undefined;
    if (isHeld.current) {
      return;
    }
    const place = middleIndex();
    if (Math.abs(offset.current - place * ROW_HEIGHT) > 1) {
      scrollToOption(place);
    } else if (place !== selected) {
      onSelect(place);
    }
  };
  const waitForRest = () => {
    clearTimeout(resting.current);
    resting.current = setTimeout(rest, REST_DELAY_MS);
  };
  const hold = () => {
    isHeld.current = true;
  };
  const letGo = () => {
    isHeld.current = false;
    waitForRest();
  };

  // At every drawing: a choice that was not accepted leaves `selected` as it was.
  useEffect(() => {
    if (!resting.current && middleIndex() !== selected) {
      scrollToOption(selected);
    }
  });
  useEffect(() => () => clearTimeout(resting.current), []);

  const step = (by: 1 | -1) =>
    scrollToOption(Math.min(Math.max(middleIndex() + by, 0), options.length - 1), false);

  return (
    <View
      {...adjustableProps({ name: label, value: options[middle], onStep: step })}
      style={styles.wheel}
    >
      <FlatList
        ref={list}
        role="radiogroup"
        aria-label={label}
        importantForAccessibility="no-hide-descendants"
        data={options}
        extraData={middle}
        keyExtractor={(option) => option}
        renderItem={({ item, index }) => (
          <Option text={item} isChosen={index === middle} place={index} onPress={scrollToOption} />
        )}
        getItemLayout={(_, index) => ({ index, length: ROW_HEIGHT, offset: index * ROW_HEIGHT })}
        initialScrollIndex={selected}
        showsVerticalScrollIndicator={false}
        snapToInterval={ROW_HEIGHT}
        decelerationRate="fast"
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.y;
          setMiddle(middleIndex());
          onScrollPast(middleIndex());
          waitForRest();
        }}
        // Phones that scroll by themselves end the touch when they begin to.
        onTouchStart={hold}
        onScrollBeginDrag={hold}
        onTouchEnd={letGo}
        onScrollEndDrag={letGo}
        contentContainerStyle={styles.options}
      />
    </View>
  );
}

interface OptionProps {
  text: string;
  place: number;
  isChosen: boolean;
  onPress: (place: number) => void;
}

const Option = memo(function Option({ text, place, isChosen, onPress }: OptionProps) {
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      style={styles.option}
      onPress={() => onPress(place)}
    >
      <Text numberOfLines={1} style={[textStyles.body, !isChosen && styles.notChosen]}>
        {text}
      </Text>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  wheel: { flex: 1, height: ROW_HEIGHT * (2 * ROWS_EACH_SIDE + 1) },
  options: { paddingVertical: ROW_HEIGHT * ROWS_EACH_SIDE },
  option: { height: ROW_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  notChosen: { color: COLOR.COLOR_747474 },
});
