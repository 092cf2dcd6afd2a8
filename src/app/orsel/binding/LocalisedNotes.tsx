import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getCurrentLocal } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface Notes {
  heading: string;
  /** Each in pieces; every second one stands out. */
  lines: readonly (readonly string[])[];
}

/** By the language's code. */
export type NotesByLanguage = Readonly<Record<string, Notes | undefined>>;

/** A list of notes in the user's language, if there are any in that. */
export function LocalisedNotes({ notes }: { notes: NotesByLanguage }) {
  const { heading, lines } = notes[getCurrentLocal()] ?? { heading: '', lines: [] };
  return (
    <View style={styles.notes}>
      <Text role="heading" style={textStyles.detail}>
        {heading}
      </Text>
      {lines.map((pieces) => (
        <Text key={pieces.join('')} style={textStyles.detail}>
          {pieces.map((piece, place) => (
            <Text key={piece} style={place % 2 === 1 && styles.outstanding}>
              {piece}
            </Text>
          ))}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  notes: { gap: 8 },
  outstanding: { color: COLOR.COLOR_DA1111, fontWeight: '700' },
});
