import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, useWindowDimensions, View } from 'react-native';

interface LetterIndexProps {
  letters: readonly string[];
  onSelect: (position: number) => void;
}

/** The alphabetical index at the right edge. The user can tap a letter or drag a finger along the letters. */
export function LetterIndex({ letters, onSelect }: LetterIndexProps) {
  const height = useRef(1);
  const letterHeight = Math.round((useWindowDimensions().width * 44) / 750);

  const handleTouch = ({ nativeEvent }: GestureResponderEvent) => {
    const position = Math.floor((nativeEvent.locationY / height.current) * letters.length);
    onSelect(Math.min(Math.max(position, 0), letters.length - 1));
  };

  return (
    // Screen readers don't need the index: they can jump between the headings of the list.
    <View aria-hidden style={styles.edge}>
      <View
        style={[styles.strip, { height: letters.length * letterHeight }]}
        onLayout={({ nativeEvent }) => {
          height.current = nativeEvent.layout.height;
        }}
        onStartShouldSetResponder={() => true}
        onResponderTerminationRequest={() => false}
        onResponderGrant={handleTouch}
        onResponderMove={handleTouch}
      >
        {letters.map((letter) => (
          <View key={letter} style={styles.letter}>
            <Text style={styles.text}>{letter}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  edge: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    width: 44,
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
  strip: { maxHeight: '100%' },
  letter: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  text: { fontSize: 12, fontWeight: '600', color: COLOR.COLOR_2550F7 },
});
