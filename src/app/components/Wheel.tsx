import { COLOR } from '@orsel/foundation/constants/COLOR';
import { adjustableProps } from '@platform/adjustableProps';
import { type ComponentRef, memo, useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, Pressable, StyleSheet, View } from 'react-native';
import { Text } from './Text';
import { textStyles } from './textStyles';

const ROW_HEIGHT = 44;
/** Visible rows above and below the selected one. */
const ROWS_EACH_SIDE = 2;
/** Scrolling counts as finished after this time without a scroll event. */
const SCROLL_END_DELAY_MS = 120;

interface WheelProps {
  /** Accessibility label. */
  label: string;
  options: readonly string[];
  selected: number;
  /** Called while scrolling, with the index of the option in the middle. */
  onMiddleChange: (index: number) => void;
  /** Called when the wheel stops at another option. */
  onSelect: (index: number) => void;
}

/** A scrollable column of options. The one in the middle is selected. */
export function Wheel({ label, options, selected, onMiddleChange, onSelect }: WheelProps) {
  const list = useRef<ComponentRef<typeof FlatList<string>>>(null);
  const offset = useRef(selected * ROW_HEIGHT);
  const isTouched = useRef(false);
  const scrollEndTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [middle, setMiddle] = useState(selected);

  const scrollToOption = useCallback((index: number, animated = true) => {
    list.current?.scrollToOffset({ offset: index * ROW_HEIGHT, animated });
  }, []);
  const middleIndex = () => Math.min(Math.round(offset.current / ROW_HEIGHT), options.length - 1);

  const handleScrollEnd = () => {
    scrollEndTimer.current = undefined;
    if (isTouched.current) {
      return;
    }
    const index = middleIndex();
    if (Math.abs(offset.current - index * ROW_HEIGHT) > 1) {
      // Centers the option, because browsers ignore `snapToInterval`. `handleScrollEnd` then runs again and
      // selects it.
      scrollToOption(index);
    } else if (index !== selected) {
      onSelect(index);
    }
  };
  const restartScrollEndTimer = () => {
    clearTimeout(scrollEndTimer.current);
    scrollEndTimer.current = setTimeout(handleScrollEnd, SCROLL_END_DELAY_MS);
  };
  const handleTouchStart = () => {
    isTouched.current = true;
  };
  const handleTouchEnd = () => {
    isTouched.current = false;
    restartScrollEndTimer();
  };

  // Runs after each render, because the parent can reject a selection by rendering the old `selected` again.
  useEffect(() => {
    if (!scrollEndTimer.current && middleIndex() !== selected) {
      scrollToOption(selected);
    }
  });
  useEffect(() => () => clearTimeout(scrollEndTimer.current), []);

  // Without animation, so that the next step starts from the new option.
  const step = (by: 1 | -1) =>
    scrollToOption(Math.min(Math.max(middleIndex() + by, 0), options.length - 1), false);

  return (
    <View
      {...adjustableProps({ name: label, value: options[middle], onStep: step })}
      style={styles.wheel}
    >
      <FlatList
        ref={list}
        // The radio group is for browsers. On phones, `adjustableProps` makes the wheel a single control.
        role="radiogroup"
        aria-label={label}
        importantForAccessibility="no-hide-descendants"
        data={options}
        extraData={middle}
        keyExtractor={(option) => option}
        renderItem={({ item, index }) => (
          <Option
            text={item}
            isInMiddle={index === middle}
            index={index}
            onPress={scrollToOption}
          />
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
          onMiddleChange(middleIndex());
          restartScrollEndTimer();
        }}
        // Phones also need the drag events: native scrolling cancels the touch, and `onTouchEnd` isn't
        // called.
        onTouchStart={handleTouchStart}
        onScrollBeginDrag={handleTouchStart}
        onTouchEnd={handleTouchEnd}
        onScrollEndDrag={handleTouchEnd}
        contentContainerStyle={styles.options}
      />
    </View>
  );
}

interface OptionProps {
  text: string;
  index: number;
  isInMiddle: boolean;
  onPress: (index: number) => void;
}

const Option = memo(function Option({ text, index, isInMiddle, onPress }: OptionProps) {
  return (
    <Pressable
      role="radio"
      aria-checked={isInMiddle}
      style={styles.option}
      onPress={() => onPress(index)}
    >
      <Text numberOfLines={1} style={[textStyles.body, !isInMiddle && styles.dimmed]}>
        {text}
      </Text>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  wheel: { flex: 1, height: ROW_HEIGHT * (2 * ROWS_EACH_SIDE + 1) },
  options: { paddingVertical: ROW_HEIGHT * ROWS_EACH_SIDE },
  option: { height: ROW_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  dimmed: { color: COLOR.COLOR_747474 },
});
