import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getCurrentLocal } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface Notes {
  heading: string;
  /** Each line is split into pieces. Every second piece is highlighted. */
  lines: readonly (readonly string[])[];
}

export type NotesByLanguage = Readonly<Record<string, Notes | undefined>>;

/** A list of notes in the app's language. */
export function LocalizedNotes({ notes }: { notes: NotesByLanguage }) {
  const { heading, lines } = notes[getCurrentLocal()] ?? { heading: '', lines: [] };
  return (
    <View style={styles.notes}>
      <Text role="heading" style={textStyles.detail}>
        {heading}
      </Text>
      {lines.map((pieces) => (
        <Text key={pieces.join('')} style={textStyles.detail}>
          {pieces.map((piece, index) => (
            <Text key={piece} style={index % 2 === 1 && styles.highlighted}>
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
  highlighted: { color: COLOR.COLOR_DA1111, fontWeight: '700' },
});
