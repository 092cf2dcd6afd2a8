import { COLOR } from '@orsel/foundation/constants/COLOR';
import { adjustable } from '@platform/adjustableProps';
import { type ComponentRef, memo, useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, Pressable, StyleSheet, View } from 'react-native';
import { Text } from './Text';
import { textStyles } from './textStyles';

const ROW = 44;
/** Above the chosen option and below it. */
const ROWS_BESIDE = 2;
/** A wheel that has not moved for so long has come to rest. */
const REST = 120;

interface WheelProps {
  /** What is chosen on it. */
  name: string;
  options: readonly string[];
  /** The place of the chosen one. */
  selected: number;
  /** While the wheel turns: the place of the option that passes the middle. */
  onMove: (place: number) => void;
  /** It has come to rest at another option. */
  onTurn: (place: number) => void;
}

/** A column of options of which the one in the middle is chosen. */
export function Wheel({ name, options, selected, onMove, onTurn }: WheelProps) {
  const list = useRef<ComponentRef<typeof FlatList<string>>>(null);
  const offset = useRef(selected * ROW);
  const isHeld = useRef(false);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [middle, setMiddle] = useState(selected);

  const stopAt = useCallback((place: number, animated = true) => {
    list.current?.scrollToOffset({ offset: place * ROW, animated });
  }, []);
  const placeInMiddle = () => Math.min(Math.round(offset.current / ROW), options.length - 1);

  const rest = () => {
    resting.current = undefined;
    if (isHeld.current) {
      return;
    }
    const place = placeInMiddle();
    if (Math.abs(offset.current - place * ROW) > 1) {
      stopAt(place);
    } else if (place !== selected) {
      onTurn(place);
    }
  };
  const waitForRest = () => {
    clearTimeout(resting.current);
    resting.current = setTimeout(rest, REST);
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
    if (!resting.current && placeInMiddle() !== selected) {
      stopAt(selected);
    }
  });
  useEffect(() => () => clearTimeout(resting.current), []);

  const step = (by: 1 | -1) =>
    stopAt(Math.min(Math.max(placeInMiddle() + by, 0), options.length - 1), false);

  return (
    <View {...adjustable({ name, value: options[middle], onStep: step })} style={styles.wheel}>
      <FlatList
        ref={list}
        role="radiogroup"
        aria-label={name}
        importantForAccessibility="no-hide-descendants"
        data={options}
        extraData={middle}
        keyExtractor={(option) => option}
        renderItem={({ item, index }) => (
          <Option text={item} isChosen={index === middle} place={index} onPress={stopAt} />
        )}
        getItemLayout={(_, index) => ({ index, length: ROW, offset: index * ROW })}
        initialScrollIndex={selected}
        showsVerticalScrollIndicator={false}
        snapToInterval={ROW}
        decelerationRate="fast"
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.y;
          setMiddle(placeInMiddle());
          onMove(placeInMiddle());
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
  wheel: { flex: 1, height: ROW * (2 * ROWS_BESIDE + 1) },
  options: { paddingVertical: ROW * ROWS_BESIDE },
  option: { height: ROW, alignItems: 'center', justifyContent: 'center' },
  notChosen: { color: COLOR.COLOR_747474 },
});
